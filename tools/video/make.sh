#!/usr/bin/env bash
# Writes the film by whose colours the application sees whether a device can play one. Needs the package ffmpeg.
#   tools/video/make.sh resources/Video
set -eu
quarter() { echo "-f lavfi -i color=$1:size=32x32:rate=2:duration=5"; }
ffmpeg -loglevel error -y $(quarter white) $(quarter red) $(quarter blue) $(quarter lime) \
    -filter_complex "[0][1]hstack[upper];[2][3]hstack[lower];[upper][lower]vstack" \
    -c:v mjpeg -q:v 2 -pix_fmt yuvj444p -flags +bitexact -fflags +bitexact -map_metadata -1 "$1/Test_Color.mp4"
