import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import opentype, { type Font, type Path } from 'opentype.js';
import { PbfWriter } from 'pbf';

const FACES = new Map([
  ['Outfit Regular', '400Regular/Outfit_400Regular.ttf'],
  ['Outfit Bold', '700Bold/Outfit_700Bold.ttf'],
]);

const GLYPHS_PER_RANGE = 256;
const LAST_CODE = 65535;
/** The font size that map libraries expect, and the margin around each glyph. */
const SIZE_PX = 24;
const EDGE_PX = 3;
/** A byte holds a pixel's distance from the outline, over this many pixels. The outline is at 3/4 of 255. */
const REACH_PX = 8;
const OUTLINE = 0.75;
/** Map libraries measure a glyph's top from a line this far above the baseline. */
const LINE_TOP_PX = 26;
const CURVE_STEPS = 6;

type Point = [x: number, y: number];

const fonts = new Map<string, Font>();

export function fontFile(face: string): string | undefined {
  const file = FACES.get(face);
  return file && createRequire(import.meta.url).resolve(`@expo-google-fonts/outfit/${file}`);
}

function fontOf(face: string): Font | undefined {
  const file = fontFile(face);
  if (!file || fonts.has(face)) return fonts.get(face);
  const data = readFileSync(file);
  const font = opentype.parse(
    data.buffer.slice(data.byteOffset, data.byteOffset + data.byteLength) as ArrayBuffer,
  );
  fonts.set(face, font);
  return font;
}

const ranges = new Map<string, Uint8Array<ArrayBuffer>>();

/**
 * 256 glyphs as signed distance fields, the format that the map library needs. Each pixel holds its distance
 * from the outline, so one picture serves every text size. Returns null for an unknown font or range.
 */
export function glyphRange(face: string, range: string): Uint8Array<ArrayBuffer> | null {
  const [start = -1, end = -1] = range.split('-').map(Number);
  const isRange = start % GLYPHS_PER_RANGE === 0 && end === start + GLYPHS_PER_RANGE - 1 && end <= LAST_CODE;
  const font = isRange ? fontOf(face) : undefined;
  if (!font) return null;
  const drawn = ranges.get(`${face} ${range}`);
  if (drawn) return drawn;

  const writer = new PbfWriter();
  writer.writeMessage(
    1,
    (_, stack) => {
      stack.writeStringField(1, face);
      stack.writeStringField(2, range);
      for (let code = start; code <= end; code++) {
        const glyph = drawGlyph(font, code);
        if (glyph) stack.writeMessage(3, writeGlyph, glyph);
      }
    },
    null,
  );
  const glyphs = new Uint8Array(writer.finish());
  ranges.set(`${face} ${range}`, glyphs);
  return glyphs;
}

interface Glyph {
  code: number;
  bitmap: Uint8Array | null;
  width: number;
  height: number;
  left: number;
  top: number;
  advance: number;
}

function writeGlyph(glyph: Glyph, writer: PbfWriter) {
  writer.writeVarintField(1, glyph.code);
  if (glyph.bitmap) writer.writeBytesField(2, glyph.bitmap);
  writer.writeVarintField(3, glyph.width);
  writer.writeVarintField(4, glyph.height);
  writer.writeSVarintField(5, glyph.left);
  writer.writeSVarintField(6, glyph.top);
  writer.writeVarintField(7, glyph.advance);
}

function drawGlyph(font: Font, code: number): Glyph | null {
  const glyph = font.charToGlyph(String.fromCharCode(code));
  if (!glyph.index) return null;
  const advance = Math.round(((glyph.advanceWidth ?? 0) * SIZE_PX) / font.unitsPerEm);
  const path = glyph.getPath(0, 0, SIZE_PX);
  const sides = sidesOf(path);
  if (!sides.length) return { code, bitmap: null, width: 0, height: 0, left: 0, top: 0, advance };

  const box = path.getBoundingBox();
  const [left, top] = [Math.floor(box.x1), Math.floor(box.y1)];
  const [width, height] = [Math.ceil(box.x2) - left, Math.ceil(box.y2) - top];
  const columns = width + 2 * EDGE_PX;
  const bitmap = new Uint8Array(columns * (height + 2 * EDGE_PX));
  for (const at of bitmap.keys()) {
    const x = left - EDGE_PX + (at % columns) + 0.5;
    const y = top - EDGE_PX + Math.floor(at / columns) + 0.5;
    bitmap[at] = Math.max(0, Math.min(255, Math.round(255 * (OUTLINE - outside(sides, x, y) / REACH_PX))));
  }
  return { code, bitmap, width, height, left, top: -top - LINE_TOP_PX, advance };
}

/** The outline as straight lines, four numbers each. It is flat for speed: every pixel checks every line. */
function sidesOf(path: Path): number[] {
  const sides: number[] = [];
  let [start, last]: [Point, Point] = [
    [0, 0],
    [0, 0],
  ];
  const lineTo = (point: Point) => {
    if (point[0] !== last[0] || point[1] !== last[1]) sides.push(...last, ...point);
    last = point;
  };
  for (const command of path.commands) {
    if (command.type === 'M') {
      start = [command.x, command.y];
      last = start;
    } else if (command.type === 'L') {
      lineTo([command.x, command.y]);
    } else if (command.type === 'Q') {
      const from = last;
      for (let step = 1; step <= CURVE_STEPS; step++) {
        const done = step / CURVE_STEPS;
        const on = (a: number, b: number, c: number) =>
          (1 - done) ** 2 * a + 2 * (1 - done) * done * b + done ** 2 * c;
        lineTo([on(from[0], command.x1, command.x), on(from[1], command.y1, command.y)]);
      }
    } else if (command.type === 'Z') {
      lineTo(start);
    } else {
      throw new Error('TrueType outlines have no cubic curves.');
    }
  }
  return sides;
}

/** Distance from the outline in pixels, negative inside the glyph. */
function outside(sides: number[], x: number, y: number): number {
  let nearest = Infinity;
  let winding = 0;
  for (let at = 0; at < sides.length; at += 4) {
    const ax = sides[at]!;
    const ay = sides[at + 1]!;
    const by = sides[at + 3]!;
    const dx = sides[at + 2]! - ax;
    const dy = by - ay;
    const along = Math.max(0, Math.min(1, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)));
    const [apartX, apartY] = [ax + along * dx - x, ay + along * dy - y];
    nearest = Math.min(nearest, apartX * apartX + apartY * apartY);
    if (ay <= y !== by <= y && x < ax + (dx * (y - ay)) / dy) winding += by > ay ? 1 : -1;
  }
  return winding ? -Math.sqrt(nearest) : Math.sqrt(nearest);
}
