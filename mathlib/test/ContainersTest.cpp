/*
 * Tests for containers, caches, a graph, shuffling, hashing and random numbers. The random parts
 * use fixed seeds and compare counts or averages with the expected ones, within margins of about
 * four standard deviations or more.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <string>

#include "mathlib/Cache.h"
#include "mathlib/Cryptography.h"
#include "mathlib/Graph.h"
#include "mathlib/IndexedDeque.h"
#include "mathlib/ListExtension.h"
#include "mathlib/Noise3.h"
#include "mathlib/NormalRandom.h"
#include "mathlib/Vector3D.h"

namespace Tovu::MathLib {
namespace {

TEST(IndexedDeque, ItemsKeepTheirIndices) {
    IndexedDeque<char> deque;
    deque.AddLast('a');
    deque.AddLast('b');
    deque.AddFirst('c');
    // An item added in front takes the index below the first, so the others keep theirs.
    EXPECT_EQ(deque.FirstIndex(), -1);
    EXPECT_EQ(deque.LastIndex(), 1);
    EXPECT_EQ(deque[-1], 'c');
    EXPECT_EQ(deque[1], 'b');
    deque.RemoveFirst();
    EXPECT_EQ(deque.FirstIndex(), 0);
    EXPECT_EQ(deque[0], 'a');
    EXPECT_THROW(deque[-1], std::out_of_range);
    deque.SetFirstIndex(7);
    deque.Clear();
    deque.AddLast('d');
    // Clear also forgets the first index of 7.
    EXPECT_EQ(deque[0], 'd');

    IndexedDeque<char> shifted;
    shifted.SetFirstIndex(10);
    shifted.AddFirst('x');
    // In an empty deque the first index belongs to the next item, even one added in front.
    EXPECT_EQ(shifted[10], 'x');
}

TEST(Cache, AsksOnceForEachParameterAndAtFirst) {
    int calls = 0;
    Cache<int, double, Vector3D> cache([&](int, double t) {
        ++calls;
        return Vector3D(t + 1, 0, 0);
    });
    // These parameters equal the default values of their types; the cache must not take them for
    // already answered.
    EXPECT_EQ(cache.CachedData(0, 0.0), Vector3D(1, 0, 0));
    EXPECT_EQ(cache.CachedData(0, 5.0), Vector3D(6, 0, 0));
    EXPECT_EQ(cache.CachedData(0, 5.0), Vector3D(6, 0, 0));
    EXPECT_EQ(calls, 2);
    cache.Invalidate();
    cache.CachedData(0, 5.0);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(cache.IsNew(0, 5.0));
    // Asking about 7 must not spoil the answer for 5.
    EXPECT_TRUE(cache.IsNew(0, 7.0));
    EXPECT_EQ(cache.CachedData(0, 5.0), Vector3D(6, 0, 0));
}

TEST(CacheEx, KeepsOneResultForEachObject) {
    int calls = 0;
    CacheEx<std::string, int, std::string> cache([&](const std::string& name, int n) {
        ++calls;
        return name + std::to_string(n);
    });
    EXPECT_EQ(cache.CachedData("a", 0), "a0");
    EXPECT_EQ(cache.CachedData("b", 0), "b0");
    // The result for \"a\" survives the question about \"b\", so this costs no third call.
    EXPECT_EQ(cache.CachedData("a", 0), "a0");
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(cache.CachedData("a", 1), "a1");
    EXPECT_TRUE(cache.IsNew("a", 2));
    // IsNew remembers the parameter it was asked about, so the same question is new only once. The
    // next line checks that this does not produce a wrong result for 1.
    EXPECT_FALSE(cache.IsNew("a", 2));
    EXPECT_EQ(cache.CachedData("a", 1), "a1");
}

TEST(Graph, FindsVerticesAndNeighboursOfItsArcs) {
    using List = std::vector<char>;
    const Graph<char> graph(std::vector<Graph<char>::Arc>{{'a', 'b'}, {'b', 'c'}, {'a', 'c'}});
    // Vertices stand in the order in which the arcs first name them.
    EXPECT_EQ(graph.vertices, (List{'a', 'b', 'c'}));
    EXPECT_EQ(graph.Neighbour('a', 1), (List{'b', 'c'}));
    // 1 follows the arcs, -1 goes against them and 0 does both. The order is that of the arcs: b
    // to c was given before a to c.
    EXPECT_EQ(graph.Neighbour('c', -1), (List{'b', 'a'}));
    EXPECT_EQ(graph.Neighbour('b', 0), (List{'a', 'c'}));
}

TEST(ListExtension, WeightsDecideWhoComesFirst) {
    Engine::Random random(1);
    int first[3] = {};
    int secondAfterLast[2] = {};
    for (int i = 0; i < 4000; ++i) {
        std::vector<int> list{0, 1, 2};
        WeightedShuffle(list, {1, 3, 0}, random);
        // An item without weight comes after all that have one.
        EXPECT_EQ(list[2], 2);
        ++first[list[0]];

        list = {0, 1, 2};
        WeightedShuffle(list, {0, 0, 5}, random);
        EXPECT_EQ(list[0], 2);
        ++secondAfterLast[list[1]];
    }
    // Weights 1 and 3 put the second item first in 3 of 4 runs, 3000 of 4000. Once the only
    // weighted item is drawn, the two without weight are equally likely, hence 2000 below.
    EXPECT_NEAR(first[1], 3000, 150);
    EXPECT_NEAR(secondAfterLast[0], 2000, 150);

    // After the second item the first one has a chance of 1 in 7 against the third.
    int secondFirst = 0, thenFirst = 0;
    for (int i = 0; i < 10000; ++i) {
        std::vector<int> list{0, 1, 2};
        WeightedShuffle(list, {1, 3, 6}, random);
        // Only runs led by the second item count, about 3 in 10. Of the remaining weights 1 and 6,
        // the first item then wins about 429 of some 3000.
        if (list[0] != 1) continue;
        ++secondFirst;
        if (list[1] == 0) ++thenFirst;
    }
    EXPECT_NEAR(thenFirst, secondFirst / 7.0, 80);

    int firstOfEqual[3] = {};
    for (int i = 0; i < 3000; ++i) {
        std::vector<int> list{0, 1, 2};
        WeightedShuffle(list, {0, 0, 0}, random);
        ++firstOfEqual[list[0]];
    }
    // With no weight at all, each of the three should lead in a third of the runs.
    EXPECT_NEAR(firstOfEqual[2], 1000, 150);
    std::vector<int> none;
    // An empty list only has to be survived.
    WeightedShuffle(none, {}, random);
}

TEST(Cryptography, MD5Hash) {
    EXPECT_EQ(Cryptography::MD5Hash("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Cryptography::MD5Hash(""), "d41d8cd98f00b204e9800998ecf8427e");
    // Characters outside ASCII are hashed as question marks, one for each UTF-16 unit: the last of
    // the three lies beyond U+FFFF and counts twice, which makes four.
    EXPECT_EQ(Cryptography::MD5Hash("é€\U0001F319"), Cryptography::MD5Hash("????"));
}

TEST(Noise3, IsSmoothAndZeroAtTheLattice) {
    const Noise3 noise{Engine::Random(5)};
    EXPECT_EQ(noise.Value({3, -7, 200}), 0);
    float largest = 0;
    float before = noise.Value({-5, 0.3f, 0.7f});
    for (float x = -5; x < 5; x += 0.01f) {
        const float value = noise.Value({x, 0.3f, 0.7f});
        // A step of 0.01 may change the value by less than 0.05; the path crosses lattice planes
        // and the change of sign at x = 0, where a seam would show.
        EXPECT_LT(std::abs(value - before), 0.05f) << x;
        largest = std::max(largest, std::abs(value));
        before = value;
    }
    // Keeps a noise that is zero everywhere from passing.
    EXPECT_GT(largest, 0.1f);
    EXPECT_LT(largest, 1.1f);
}

TEST(NormalRandom, HasTheVarianceAskedFor) {
    NormalRandom random(3);
    double sum = 0;
    double squares = 0;
    constexpr int Count = 20000;
    for (int i = 0; i < Count; ++i) {
        const double value = random.Next(4);
        sum += value;
        squares += value * value;
    }
    EXPECT_NEAR(sum / Count, 0, 0.06);
    // The argument is the variance, not the standard deviation: with a mean near 0, the squares
    // average 4.
    EXPECT_NEAR(squares / Count, 4, 0.2);
    // Equal seeds must give equal numbers.
    EXPECT_EQ(NormalRandom(9).Next(1), NormalRandom(9).Next(1));
}

}  // namespace
}  // namespace Tovu::MathLib
