#pragma once

#include <deque>
#include <utility>

namespace Tovu::MathLib {

// A row of items that grows and shrinks at both ends while each item keeps its index.
//
//   IndexedDeque<double> dates;
//   dates.AddLast(1);   // index 0
//   dates.AddFirst(0);  // index -1
//   dates[0];           // still 1
template <class T>
class IndexedDeque {
public:
    // Throws std::out_of_range where there is no item.
    const T& operator[](int index) const { return items_.at(static_cast<std::size_t>(index - firstIndex_)); }
    T& operator[](int index) { return items_.at(static_cast<std::size_t>(index - firstIndex_)); }

    int FirstIndex() const { return firstIndex_; }
    // Numbers all items anew.
    void SetFirstIndex(int index) { firstIndex_ = index; }
    int LastIndex() const { return firstIndex_ + Count() - 1; }
    int Count() const { return static_cast<int>(items_.size()); }

    // The items at the ends; there must be one, as for the removals below.
    const T& First() const { return items_.front(); }
    const T& Last() const { return items_.back(); }

    // The first item of all takes the present first index.
    void AddFirst(T item) {
        if (!items_.empty()) --firstIndex_;
        items_.push_front(std::move(item));
    }
    void AddLast(T item) { items_.push_back(std::move(item)); }
    void RemoveFirst() {
        items_.pop_front();
        ++firstIndex_;
    }
    void RemoveLast() { items_.pop_back(); }
    void Clear() {
        items_.clear();
        firstIndex_ = 0;
    }

private:
    std::deque<T> items_;
    int firstIndex_ = 0;
};

}  // namespace Tovu::MathLib
