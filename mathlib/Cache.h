#pragma once

#include <functional>
#include <optional>
#include <unordered_map>
#include <utility>

namespace Tovu::MathLib {

// The last result of a function of an object and a parameter, asked for many times with the same parameter:
//
//   Cache<const Planet*, double, Vector3D> position([](const Planet* planet, double jd) { return planet->Find(jd); });
//   position.CachedData(mars, jd);
//
// Only the parameter is compared: a cache serves one object. CacheEx serves several.
template <class Object, class Param, class Result>
class Cache {
public:
    using Function = std::function<Result(const Object&, const Param&)>;

    explicit Cache(Function function) : function_(std::move(function)) {}

    const Result& CachedData(const Object& object, const Param& param) {
        if (!(param_ == param)) {
            result_ = function_(object, param);
            param_ = param;
        }
        return result_;
    }
    // Asks the function; true when the answer is another one than the last that was new.
    bool IsNew(const Object& object, const Param& param) {
        Result result = function_(object, param);
        if (result == result_) return false;
        result_ = std::move(result);
        param_ = param;
        return true;
    }
    Result Data(const Object& object, const Param& param) const { return function_(object, param); }
    void Invalidate() { param_.reset(); }

private:
    Function function_;
    std::optional<Param> param_;
    Result result_{};
};

// A result for each object, all for the same parameter.
template <class Object, class Param, class Result>
class CacheEx {
public:
    using Function = std::function<Result(const Object&, const Param&)>;

    explicit CacheEx(Function function) : function_(std::move(function)) {}

    const Result& CachedData(const Object& object, const Param& param) {
        if (!(param_ == param)) {
            results_.clear();
            param_ = param;
        }
        auto found = results_.find(object);
        if (found == results_.end()) found = results_.emplace(object, function_(object, param)).first;
        return found->second;
    }
    bool IsNew(const Object& object, const Param& param) {
        Result result = function_(object, param);
        const auto found = results_.find(object);
        if (found != results_.end() && found->second == result) return false;
        results_.insert_or_assign(object, std::move(result));
        return true;
    }
    Result Data(const Object& object, const Param& param) const { return function_(object, param); }
    void Invalidate() { results_.clear(); }

private:
    Function function_;
    std::optional<Param> param_;
    std::unordered_map<Object, Result> results_;
};

}  // namespace Tovu::MathLib
