#!/usr/bin/env bash
# Two equal runs without a display draw the same bytes.
set -eu
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
for run in first second; do
    "$1" --headless --scene bench --clock 2026-06-21T19:30Z --frames 20 --data "$folder/$run" --screenshot "$folder/$run.png"
done
cmp "$folder/first.png" "$folder/second.png"
