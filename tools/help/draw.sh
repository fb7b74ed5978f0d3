#!/usr/bin/env bash
# Draws the pictures of the help anew, from the main screen on a summer evening in Funchal:
#   tools/help/draw.sh build/release
# The top and the time line have words, so there are some for each language.
set -eu
build=$(realpath "$1")
cd "$(dirname "$0")/../../resources"
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

# draw LANGUAGE FOLDER
draw() {
    mkdir -p "$work/data" "$work/$1" "$2"
    cat >"$work/data/preferences.json" <<'END'
{"ShouldShowIntro": 0, "Location.Type": 1, "Location.CityId": 2267827,
 "Location.Latitude": 32.66568, "Location.Longitude": -16.92547, "Location.Altitude": 280.0}
END
    "$build/app/quenvar" --headless --scene main --size 1080x2340 --density 480 --insets 84,0,0,0 --language "$1" \
        --clock 2026-07-17T19:50Z --data "$work/data" --frames 120 --screenshot "$work/main.png"
    rm -r "$work/data"
    "$build/tools/cut_help" "$work/main.png" "$2"
}

pictures=Textures/Description
draw en "$pictures"
for table in Localization/*_main.strings; do
    name=$(basename "$table" _main.strings)
    [ "$name" = en ] && continue
    language=$name
    [ "$name" = zh ] && language=zh_TW
    draw "$language" "$work/$name"
    mkdir -p "$pictures/$name"
    mv "$work/$name/tutorial_top.png" "$work/$name/tutorial_TM.png" "$pictures/$name/"
done
