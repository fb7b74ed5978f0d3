/*
 * Holds the steps from which a script of movements is put together: single calls, runs between two
 * numbers, and groups that own other steps. The owner updates only the outermost one, and groups
 * pass the time on to their members. Each step is driven through Update, which skips it once it
 * has ended, so UpdateImpl can count on unfinished work.
 */
#include "common/interface/look/StepAnimator.h"

#include <algorithm>
#include <cmath>

namespace Tovu::Interface {
namespace {

class SingleAnimator : public StepAnimator {
public:
    explicit SingleAnimator(std::function<void()> action) : action_(std::move(action)) {}
    bool HasEnded() const override { return hasEnded_; }

protected:
    void UpdateImpl(float) override {
        // Set before the call, so that an action which updates this step again does not run twice.
        hasEnded_ = true;
        action_();
    }

private:
    bool hasEnded_ = false;
    std::function<void()> action_;
};

class LerpAnimator : public StepAnimator {
public:
    // From 1 to 0 at speed 4 takes 0.25 seconds. Equal ends take 0, without dividing by the speed;
    // such a step has ended from the start and never calls its action.
    LerpAnimator(float x0, float x1, float speed, std::function<void(float)> action)
        : x0_(x0), x1_(x1), duration_(x0 == x1 ? 0 : std::abs(x0 - x1) / speed), action_(std::move(action)) {}
    bool HasEnded() const override { return time_ >= duration_; }

protected:
    void UpdateImpl(float deltaTime) override {
        time_ += deltaTime;
        // The last call gets x1_ itself, however far the time has overshot: from 1 to 0 in 0.25
        // seconds, updates of 0.2 give 0.2 and then 0.
        action_(HasEnded() ? x1_ : std::lerp(x0_, x1_, time_ / duration_));
    }

private:
    float x0_;
    float x1_;
    float time_ = 0;
    float duration_;
    std::function<void(float)> action_;
};

class QueueAnimator : public StepAnimator {
public:
    explicit QueueAnimator(std::vector<Pointer> animators) : animators_(std::move(animators)) {}
    bool HasEnded() const override { return next_ == animators_.size(); }

protected:
    void UpdateImpl(float deltaTime) override {
        animators_[next_]->Update(deltaTime);
        // Time left over is not handed on; the next step begins with the next update.
        if (animators_[next_]->HasEnded()) ++next_;
    }

private:
    std::vector<Pointer> animators_;
    std::size_t next_ = 0;
};

class ParallelAnimator : public StepAnimator {
public:
    explicit ParallelAnimator(std::vector<Pointer> animators) : animators_(std::move(animators)) {}
    bool HasEnded() const override {
        return std::ranges::all_of(animators_, [](const Pointer& animator) { return animator->HasEnded(); });
    }

protected:
    void UpdateImpl(float deltaTime) override {
        // Members that have ended ignore this, so shorter ones simply wait for the longest.
        for (const Pointer& animator : animators_) animator->Update(deltaTime);
    }

private:
    std::vector<Pointer> animators_;
};

}  // namespace

StepAnimator::Pointer StepAnimator::Single(std::function<void()> action) {
    return std::make_unique<SingleAnimator>(std::move(action));
}

StepAnimator::Pointer StepAnimator::Lerp(float x0, float x1, float speed, std::function<void(float)> action) {
    return std::make_unique<LerpAnimator>(x0, x1, speed, std::move(action));
}

StepAnimator::Pointer StepAnimator::MakeQueue(std::vector<Pointer> animators) {
    return std::make_unique<QueueAnimator>(std::move(animators));
}

StepAnimator::Pointer StepAnimator::MakeParallel(std::vector<Pointer> animators) {
    return std::make_unique<ParallelAnimator>(std::move(animators));
}

}  // namespace Tovu::Interface
