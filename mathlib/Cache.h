#pragma once

#include <functional>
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
        if (!filled_ || !(param_ == param)) {
            result_ = function_(object, param);
            param_ = param;
            filled_ = true;
        }
        return result_;
    }
    // Asks the function; true when the answer is another one than the last that was new.
    bool IsNew(const Object& object, const Param& param) {
        Result result = function_(object, param);
        if (result == result_) return false;
        result_ = std::move(result);
        param_ = param;
        filled_ = true;
        return true;
    }
    Result Data(const Object& object, const Param& param) const { return function_(object, param); }
    void Invalidate() { filled_ = false; }

private:
    Function function_;
    Param param_{};
    Result result_{};
    bool filled_ = false;
};

// The last result for each object.
template <class Object, class Param, class Result>
class CacheEx {
public:
    using Function = std::function<Result(const Object&, const Param&)>;

    explicit CacheEx(Function function) : function_(std::move(function)) {}

    const Result& CachedData(const Object& object, const Param& param) {
        auto found = entries_.find(object);
        if (found == entries_.end() || !(found->second.param == param)) {
            found = entries_.insert_or_assign(object, Entry{param, function_(object, param)}).first;
        }
        return found->second.result;
    }
    bool IsNew(const Object& object, const Param& param) {
        Result result = function_(object, param);
        const auto found = entries_.find(object);
        if (found != entries_.end() && found->second.result == result) return false;
        entries_.insert_or_assign(object, Entry{param, std::move(result)});
        return true;
    }
    Result Data(const Object& object, const Param& param) const { return function_(object, param); }
    void Invalidate() { entries_.clear(); }

private:
    struct Entry {
        Param param;
        Result result;
    };

    Function function_;
    std::unordered_map<Object, Entry> entries_;
};

}  // namespace Tovu::MathLib
