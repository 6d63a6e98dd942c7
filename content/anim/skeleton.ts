// Writes skeletons in the Spine 4.3 format from recipes. A recipe has bones, slots with pictures, and animations made
// of moves.
// Lengths are in design pixels with y up, angles in degrees counter-clockwise, times in seconds.

import type { Picture } from '#content/art/pictures';
import type { Piece } from '#content/art/roomIcons';

type Curve = readonly [x1: number, y1: number, x2: number, y2: number];

const CURVES = {
  linear: null,
  sineIn: [0.12, 0, 0.39, 0],
  sineOut: [0.61, 1, 0.88, 1],
  sineInOut: [0.37, 0, 0.63, 1],
  quadIn: [0.11, 0, 0.5, 0],
  quadOut: [0.5, 1, 0.89, 1],
  quadInOut: [0.45, 0, 0.55, 1],
  cubicIn: [0.32, 0, 0.67, 0],
  cubicOut: [0.33, 1, 0.68, 1],
  quintOut: [0.22, 1, 0.36, 1],
  backIn: [0.36, 0, 0.66, -0.56],
  backOut: [0.34, 1.56, 0.64, 1],
} as const satisfies { readonly [name: string]: Curve | null };

export type Ease = keyof typeof CURVES;
const curves: { readonly [name in Ease]: Curve | null } = CURVES;

export type Point = readonly [x: number, y: number];
/**
 * The value of a property at the time `time`. `ease` is the easing from the previous key to this one. "step" changes
 * the value without a transition.
 */
export type Key<Value = number> = readonly [time: number, value: Value, ease?: Ease | 'step'];
type Shift = 'x' | 'y' | 'rotate' | 'scalex' | 'scaley';

/** The changes of one property of a bone or slot during an animation. */
export type Track =
  | { readonly target: string; readonly prop: Shift | 'alpha' | 'bend'; readonly keys: readonly Key[] }
  | { readonly target: string; readonly prop: 'picture'; readonly keys: readonly Key<string>[] };
type NumberTrack = Exclude<Track, { readonly prop: 'picture' }>;
type Move = Track | { readonly event: string; readonly time: number } | { readonly length: number };
type Nested<T> = T | readonly Nested<T>[];
/** Parts of an animation: tracks, events and minimum lengths, in lists that can contain other lists. */
export type Moves = Nested<Move>;

/**
 * Divides a picture into a grid, so that the picture can be bent. `columns` and `rows` are the positions of the grid
 * lines, from 0 to 1.
 */
interface Mesh {
  readonly columns: readonly number[];
  readonly rows: readonly number[];
  /**
   * Returns how far a grid point moves while the value of the track "bend" is 1, as a share of the picture's width and
   * height.
   */
  readonly move: (column: number, row: number) => Point;
  /** Name of a second bone that moves the grid. `up` returns how much this bone moves a row, from 0 to 1. */
  readonly second?: string;
  readonly up?: (row: number) => number;
}

export interface Bone {
  readonly at?: Point;
  readonly parent?: string;
  readonly scale?: number | Point;
}

/** How a slot shows its picture. */
interface Looks {
  /** Position of the picture's origin. The pivot of the bone by default. */
  readonly place?: Point;
  readonly turn?: number;
  readonly scale?: number | Point;
  readonly alpha?: number;
  readonly mesh?: Mesh;
  /** Other pictures that a "picture" track can show in this slot. */
  readonly more?: readonly Picture[];
  /** Names of the skins that contain the pictures. By default, the pictures are visible with every skin. */
  readonly skin?: string | readonly string[];
}

export interface Slot extends Looks {
  readonly bone: string;
  readonly pic: Picture;
}

export interface Part {
  readonly bones: { readonly [name: string]: Bone };
  readonly slots: { readonly [name: string]: Slot };
}
export type Parts = Nested<Part>;

export interface Recipe {
  /** Bones and slots, from back to front. */
  readonly parts: readonly Parts[];
  readonly animations: { readonly [name: string]: readonly Moves[] };
  /** Offset of the whole figure from its origin. */
  readonly shift?: Point;
}

type Pivoted = Bone & { readonly at: Point };
type Bones = { readonly [name: string]: Pivoted };
type Slots = { readonly [name: string]: Slot };
type Json = { [key: string]: unknown };

const round = (value: number, digits = 3): number => Number(value.toFixed(digits));
const scales = (prop: Track['prop']): boolean => prop === 'scalex' || prop === 'scaley';
const scalePair = (scale: number | Point = 1): Point => (typeof scale === 'number' ? [scale, scale] : scale);

// ---- tracks

export function track(target: string, prop: 'picture', ...keys: readonly Key<string>[]): Track;
export function track(target: string, prop: NumberTrack['prop'], ...keys: readonly Key[]): Track;
export function track(target: string, prop: Track['prop'], ...keys: readonly (Key | Key<string>)[]): Track {
  return { target, prop, keys } as Track;
}
export const event = (time: number, name: string): Move => ({ event: name, time });
/** Makes the animation last at least `time` seconds. */
export const length = (time: number): Move => ({ length: time });
/** Returns a copy of the moves that starts `delay` seconds later. */
export const at = (delay: number, ...moves: readonly Moves[]): readonly Move[] =>
  flat(moves).map((move) => {
    if ('keys' in move) {
      return { ...move, keys: move.keys.map(([time, ...rest]) => [time + delay, ...rest]) } as Track;
    }
    return 'event' in move ? { ...move, time: move.time + delay } : { length: move.length + delay };
  });

const flat = <T extends object>(nested: Nested<T>): T[] => (isList(nested) ? nested.flatMap(flat<T>) : [nested]);
const isList = <T>(nested: Nested<T>): nested is readonly Nested<T>[] => Array.isArray(nested);

const bezier = ([x1, y1, x2, y2]: Curve, x: number): number => {
  const along = (a: number, b: number, t: number) => 3 * a * t * (1 - t) ** 2 + 3 * b * t * t * (1 - t) + t ** 3;
  let low = 0,
    high = 1;
  for (let i = 0; i < 24; i++) {
    const middle = (low + high) / 2;
    if (along(x1, x2, middle) < x) low = middle;
    else high = middle;
  }
  return along(y1, y2, low);
};

/** Returns the first element of a list that is never empty. */
const first = <T>(list: readonly T[]): T => list[0] as T;
const last = <T>(list: readonly T[]): T => list.at(-1) as T;

const valueAt = ({ keys }: NumberTrack, time: number): number => {
  const next = keys.findIndex((key) => key[0] > time);
  if (next === 0) return first(keys)[1];
  if (next < 0) return last(keys)[1];
  const [[t1, v1], [t2, v2, ease = 'linear']] = [keys[next - 1] as Key, keys[next] as Key];
  if (ease === 'step') return v1;
  const share = (time - t1) / (t2 - t1);
  const curve = curves[ease];
  return v1 + (v2 - v1) * (curve ? bezier(curve, share) : share);
};

const simplify = (points: readonly Key[], tolerance: number): readonly Key[] => {
  if (points.length < 3) return points;
  const [[t1, v1], [t2, v2]] = [first(points), last(points)];
  let worst = 0,
    split = 0;
  points.forEach(([t, v], i) => {
    const off = Math.abs(v - (v1 + ((v2 - v1) * (t - t1)) / (t2 - t1)));
    if (off > worst) [worst, split] = [off, i];
  });
  if (worst <= tolerance) return [first(points), last(points)];
  return [...simplify(points.slice(0, split + 1), tolerance).slice(0, -1), ...simplify(points.slice(split), tolerance)];
};

/**
 * Combines the tracks of one property: offsets and angles are added, scales are multiplied.
 * While several tracks change the property at the same time, the result is sampled at about 30 frames a second.
 * Otherwise, the easing of the tracks is kept.
 */
function blend(tracks: readonly NumberTrack[], prop: Shift): readonly Key[] {
  const keys = tracks.length === 1 ? first(tracks).keys : joined(tracks, prop);
  const [time, value] = first(keys);
  // Adds a key at time 0, because the runtime shows the setup pose before the first key.
  return time > 0 && value !== (scales(prop) ? 1 : 0) ? [[0, value], ...keys] : keys;
}

interface Stretch {
  readonly owner: NumberTrack;
  readonly from: number;
  readonly to: number;
  readonly ease: Key[2];
}

function joined(tracks: readonly NumberTrack[], prop: Shift): readonly Key[] {
  const join = scales(prop) ? (a: number, b: number) => a * b : (a: number, b: number) => a + b;
  const total = (time: number) => tracks.map((each) => valueAt(each, time)).reduce(join);
  const stretches = tracks
    .flatMap((owner) =>
      owner.keys.slice(1).flatMap(([to, value, ease], i): Stretch[] => {
        const [from, before] = owner.keys[i] as Key;
        return value !== before && to > from ? [{ owner, from, to, ease }] : [];
      }),
    )
    .sort((a, b) => a.from - b.from);
  const groups: { from: number; to: number; members: Stretch[] }[] = [];
  for (const stretch of stretches) {
    const group = groups.at(-1);
    if (group && stretch.from < group.to - 1e-6) {
      group.members.push(stretch);
      group.to = Math.max(group.to, stretch.to);
    } else groups.push({ from: stretch.from, to: stretch.to, members: [stretch] });
  }
  const start = Math.min(...tracks.map((each) => first(each.keys)[0]));
  const keys: Key[] = [[start, total(start)]];
  for (const { from, to, members } of groups) {
    if (from > last(keys)[0]) keys.push([from, total(from)]);
    if (new Set(members.map(({ owner }) => owner)).size === 1) {
      for (const { to: time, ease } of members) {
        if (ease === 'step') keys.push([time, total(time), 'step']);
        else keys.push([time, total(time - 1e-7), ease]);
      }
    } else {
      const count = Math.max(2, Math.round((to - from) * 30));
      const times = [
        ...Array.from({ length: count + 1 }, (_, i) => from + ((to - from) * i) / count),
        ...members.flatMap((each) => [each.from, each.to]),
      ];
      const points = [...new Set(times.map((time) => round(time)))]
        .sort((a, b) => a - b)
        .map((time): Key => [time, total(time)]);
      keys.push(...simplify(points, scales(prop) ? 0.003 : 0.2).slice(1));
    }
  }
  return keys;
}

/**
 * Combines several tracks of a property whose values cannot be added, such as "alpha". At each moment, the track that
 * started last counts.
 * Before the first key, the value is `rest`, or `unseen` if the first track fades the slot in.
 */
function override<Value>(
  tracks: readonly { readonly keys: readonly Key<Value>[] }[],
  rest: Value,
  unseen: Value = rest,
): readonly Key<Value>[] {
  const sorted = [...tracks].sort((a, b) => first(a.keys)[0] - first(b.keys)[0]);
  const keys = sorted.flatMap(({ keys: own }, i) => {
    const end = sorted[i + 1]?.keys[0]?.[0] ?? Infinity;
    return own
      .filter(([time]) => time < end)
      .map(([time, value, ease], k): Key<Value> => [time, value, k ? ease : 'step']);
  });
  const fadesIn = first(sorted).keys.length > 1 && first(keys)[1] === 0;
  return first(keys)[0] > 0 ? [[0, fadesIn ? unseen : rest], ...keys] : keys;
}

// ---- the Spine file

const curveOf = (keys: readonly Key[], i: number): Json => {
  const next = keys[i + 1];
  if (!next) return {};
  const [t2, v2, ease = 'linear'] = next;
  if (ease === 'step') return { curve: 'stepped' };
  const curve = curves[ease];
  if (curve === undefined) throw new Error(`unknown ease ${ease}`);
  const [t1, v1] = keys[i] as Key;
  if (!curve || v2 === v1) return {};
  const [x1, y1, x2, y2] = curve;
  return {
    curve: [t1 + (t2 - t1) * x1, v1 + (v2 - v1) * y1, t1 + (t2 - t1) * x2, v1 + (v2 - v1) * y2].map((value) =>
      round(value),
    ),
  };
};

const timeline = (keys: readonly Key[], value: (value: number) => Json): Json[] =>
  keys.map((key, i) => ({ ...(key[0] > 0 && { time: round(key[0]) }), ...value(key[1]), ...curveOf(keys, i) }));
/** Returns an empty object if the value is `usual`, because default values can be left out of the Spine file. */
const unless =
  (usual: number) =>
  (value: number): Json =>
    round(value) === usual ? {} : { value: round(value) };
const hex = (share: number): string =>
  Math.round(Math.min(1, Math.max(0, share)) * 255)
    .toString(16)
    .padStart(2, '0');

/** Returns the nested object at these keys. Creates it if it is missing. */
function objectAt(object: Json, ...keys: readonly string[]): Json {
  let found = object;
  for (const key of keys) {
    found[key] ??= {};
    found = found[key] as Json;
  }
  return found;
}

type Bends = ReadonlyMap<string, readonly number[]>;

function animation(
  moves: readonly Moves[],
  { bones, slots, bends }: { readonly bones: Bones; readonly slots: Slots; readonly bends: Bends },
): Json {
  const all = flat(moves);
  const grouped = new Map<string, Track[]>();
  for (const move of all) {
    if (!('keys' in move)) continue;
    const key = `${move.target} ${move.prop}`;
    grouped.set(key, [...(grouped.get(key) ?? []), move]);
  }
  const json: Json = {};
  const put = (kind: string, target: string, prop: string, keys: readonly Json[]): void => {
    objectAt(json, kind, target)[prop] = keys;
  };
  for (const tracks of grouped.values()) {
    const { target, prop } = first(tracks);
    if (prop === 'alpha' || prop === 'picture' || prop === 'bend') {
      const slot = slots[target];
      if (!slot) throw new Error(`no slot ${target}`);
      if (prop === 'picture') {
        const keys = override(tracks as readonly { readonly keys: readonly Key<string>[] }[], slot.pic.name);
        const shown = keys.map(([time, name]) => ({ time: round(time), name }));
        put('slots', target, 'attachment', shown);
        continue;
      }
      const own = tracks as readonly NumberTrack[];
      if (prop === 'alpha') put('slots', target, 'alpha', timeline(override(own, slot.alpha ?? 1, 0), unless(0)));
      else {
        const bend = bends.get(target) ?? [];
        const keys = timeline(override(own, 0), (value) =>
          value ? { vertices: bend.map((offset) => round(offset * value, 1)) } : {},
        );
        // Removes the easing curves. They contain values of "bend", but for deformations the runtime expects the
        // progress of the change, from 0 to 1.
        for (const key of keys) if (Array.isArray(key.curve)) delete key.curve;
        objectAt(json, 'attachments', first(skinsOf(slot)), target)[slot.pic.name] = { deform: keys };
      }
    } else {
      if (!bones[target] && target !== 'root') throw new Error(`no bone ${target}`);
      const name = prop === 'x' ? 'translatex' : prop === 'y' ? 'translatey' : prop;
      put('bones', target, name, timeline(blend(tracks as readonly NumberTrack[], prop), unless(scales(prop) ? 1 : 0)));
    }
  }
  const events = all.flatMap((each) => ('event' in each ? [each] : [])).sort((a, b) => a.time - b.time);
  if (events.length) json.events = events.map(({ time, event: name }) => ({ time: round(time), name }));
  const shortest = Math.max(0, ...all.map((each) => ('length' in each ? each.length : 0)));
  const lasts = Math.max(
    0,
    ...all.map((each) => ('keys' in each ? last<Key<unknown>>(each.keys)[0] : 'time' in each ? each.time : 0)),
  );
  // Adds a key without effect, because the runtime uses the last key as the end of the animation.
  if (shortest > lasts) put('bones', 'root', 'shearx', [{ time: 0 }, { time: round(shortest) }]);
  return json;
}

const skinsOf = ({ skin = 'default' }: Slot): readonly string[] => (typeof skin === 'string' ? [skin] : skin);

interface Hung {
  readonly path: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

const attachment = (slot: Slot, bone: Pivoted): Hung => {
  const { pic, turn = 0 } = slot;
  const [x, y] = slot.place ?? bone.at;
  const [left, top, width, height] = pic.box;
  const [sx, sy] = scalePair(slot.scale);
  const angle = (turn * Math.PI) / 180;
  // The Spine file needs the centre of the picture, not its origin.
  const [mx, my] = [(left + width / 2) * sx, -(top + height / 2) * sy];
  return {
    path: pic.name,
    x: round(x - bone.at[0] + mx * Math.cos(angle) - my * Math.sin(angle), 2),
    y: round(y - bone.at[1] + mx * Math.sin(angle) + my * Math.cos(angle), 2),
    ...(turn && { rotation: turn }),
    ...(sx !== 1 && { scaleX: sx }),
    ...(sy !== 1 && { scaleY: sy }),
    width: round(width, 2),
    height: round(height, 2),
  };
};

const boneOf = (bones: Bones, name: string): Pivoted => {
  const bone = bones[name];
  if (!bone) throw new Error(`no bone ${name}`);
  return bone;
};

/**
 * Returns the slot's picture as a mesh, and the offsets of its points when the picture is bent. The points move with
 * the slot's bone. If the mesh has a second bone, `up` is its share of the movement.
 */
function meshAttachment(
  slot: Slot,
  mesh: Mesh,
  bones: Bones,
  order: readonly string[],
): { shown: Json; bend: readonly number[] } {
  const { columns, rows, second, up } = mesh;
  const [left, top, width, height] = slot.pic.box;
  const [x0, y0] = slot.place ?? boneOf(bones, slot.bone).at;
  const uvs: number[] = [],
    vertices: number[] = [],
    triangles: number[] = [],
    bend: number[] = [];
  const wide = columns.length;
  for (const [r, row] of rows.entries()) {
    for (const [c, column] of columns.entries()) {
      uvs.push(round(column, 4), round(row, 4));
      const [x, y] = [x0 + left + column * width, y0 - top - row * height];
      const share = second && up ? round(up(row), 2) : 0;
      const hung: [string, number][] = [[slot.bone, 1 - share]];
      if (second) hung.push([second, share]);
      const held = hung.filter(([, weight]) => weight > 0);
      const offset = mesh.move(column, row);
      vertices.push(held.length);
      for (const [name, weight] of held) {
        const [bx, by] = boneOf(bones, name).at;
        vertices.push(order.indexOf(name) + 1, round(x - bx, 2), round(y - by, 2), weight);
        bend.push(offset[0] * width, -offset[1] * height);
      }
      if (r && c) {
        const here = r * wide + c;
        triangles.push(here - wide - 1, here - wide, here, here - wide - 1, here, here - 1);
      }
    }
  }
  return { shown: { type: 'mesh', path: slot.pic.name, uvs, triangles, vertices, hull: 4, width, height }, bend };
}

/**
 * A picture with a bone of the same name. `at` is the pivot of the bone. `place` is the position of the picture's
 * origin, by default also the pivot.
 */
export const piece = (
  name: string,
  pic: Picture,
  { at: pivot, parent, ...looks }: Looks & Omit<Bone, 'scale'> = {},
): Part => ({
  bones: { [name]: { at: pivot, parent } },
  slots: { [name]: { bone: name, pic, ...looks } },
});
/** A bone without a picture. */
export const joint = (name: string, bone: Bone = {}): Part => ({ bones: { [name]: { ...bone } }, slots: {} });

function named<Kind extends keyof Part>(kind: Kind, parts: readonly Parts[]): Part[Kind] {
  const entries = flat<Part>(parts).flatMap((part) => Object.entries(part[kind]));
  const twice = entries.find(([name], i) => entries.findIndex(([other]) => other === name) !== i);
  if (twice) throw new Error(`two ${kind} are named ${twice[0]}`);
  return Object.fromEntries(entries);
}

export interface Skeleton {
  readonly skins: readonly { readonly name: string }[];
  readonly animations: { readonly [name: string]: object };
}

/** Returns the Spine file of a recipe, and the pictures for its atlas. */
export function skeleton({ parts, animations, shift }: Recipe): {
  readonly json: Skeleton;
  readonly pictures: readonly Picture[];
} {
  const slots = named('slots', parts);
  const bones: Bones = Object.fromEntries(
    Object.entries(named('bones', parts)).map(([name, bone]) => [name, { ...bone, at: bone.at ?? [0, 0] }]),
  );
  for (const [name, { parent }] of Object.entries(bones)) {
    if (parent && !bones[parent]) throw new Error(`bone ${name}: no bone ${parent}`);
  }
  const depth = (name: string): number => {
    const { parent } = boneOf(bones, name);
    return parent ? depth(parent) + 1 : 0;
  };
  const order = Object.keys(bones).sort((a, b) => depth(a) - depth(b));
  const skins: Json = { default: {} };
  const pictures = new Map<string, Picture>();
  const bends = new Map<string, readonly number[]>();
  for (const [name, slot] of Object.entries(slots)) {
    const bone = bones[slot.bone];
    if (!bone) throw new Error(`slot ${name}: no bone ${slot.bone}`);
    const mesh = slot.mesh && meshAttachment(slot, slot.mesh, bones, order);
    if (mesh) bends.set(name, mesh.bend);
    for (const pic of [slot.pic, ...(slot.more ?? [])]) {
      const same = pictures.get(pic.name);
      if (same && JSON.stringify(same) !== JSON.stringify(pic)) throw new Error(`two pictures are named ${pic.name}`);
      pictures.set(pic.name, pic);
      const shown = mesh?.shown ?? attachment({ ...slot, pic }, bone);
      for (const skin of skinsOf(slot)) objectAt(skins, skin, name)[pic.name] = shown;
    }
  }
  const events = [
    ...new Set(
      Object.values(animations)
        .flatMap(flat)
        .flatMap((move) => ('event' in move ? [move.event] : [])),
    ),
  ];
  const json = {
    skeleton: { spine: '4.3.13', ...bounds(slots, bones) },
    bones: [
      { name: 'root', ...(shift && { x: shift[0], y: shift[1] }) },
      ...order.map((name) => {
        const { at: pivot, parent, scale } = boneOf(bones, name);
        const [px, py] = parent ? boneOf(bones, parent).at : [0, 0];
        const [scaleX, scaleY] = scalePair(scale);
        return {
          name,
          parent: parent ?? 'root',
          x: round(pivot[0] - px, 2),
          y: round(pivot[1] - py, 2),
          ...(scaleX !== 1 && { scaleX }),
          ...(scaleY !== 1 && { scaleY }),
        };
      }),
    ],
    slots: Object.entries(slots).map(([name, { bone, pic, alpha = 1 }]) => ({
      name,
      bone,
      attachment: pic.name,
      ...(alpha < 1 && { color: `ffffff${hex(alpha)}` }),
    })),
    skins: Object.entries(skins).map(([name, attachments]) => ({ name, attachments })),
    ...(events.length && { events: Object.fromEntries(events.map((name) => [name, {}])) }),
    animations: Object.fromEntries(
      Object.entries(animations).map(([name, moves]) => [name, animation(moves, { bones, slots, bends })]),
    ),
  };
  return { json, pictures: [...pictures.values()] };
}

/**
 * Returns the pictures that are opaque at the start of an animation, from back to front. The bones are in the pose in
 * which loops start and end.
 */
export function firstPose({ parts, animations, shift = [0, 0] }: Recipe, name: string): readonly Piece[] {
  const moves = animations[name];
  if (!moves) throw new Error(`no animation ${name}`);
  const bones = named('bones', parts);
  const fades = flat(moves).filter((move): move is NumberTrack => 'prop' in move && move.prop === 'alpha');
  return Object.entries(named('slots', parts)).flatMap(([target, slot]): Piece[] => {
    const { bone, pic, place = bones[bone]?.at ?? [0, 0], turn = 0, alpha = 1 } = slot;
    const tracks = fades.filter((each) => each.target === target);
    const startAlpha = tracks.length ? first(override(tracks, alpha, 0))[1] : alpha;
    if (startAlpha < 1 || !skinsOf(slot).includes('default')) return [];
    let [x, y] = place;
    let scale = evenScale(target, slot.scale);
    for (let above = bones[bone]; above; above = bones[above.parent ?? '']) {
      const [pivotX, pivotY] = above.at ?? [0, 0];
      const grown = evenScale(target, above.scale);
      [x, y, scale] = [pivotX + (x - pivotX) * grown, pivotY + (y - pivotY) * grown, scale * grown];
    }
    return [[pic, [x + shift[0], y + shift[1]], { scale, turn }]];
  });
}

function evenScale(slot: string, scale?: number | Point): number {
  const [x, y] = scalePair(scale);
  if (x !== y) throw new Error(`slot ${slot}: needs the same scale in both directions, because it is part of an icon`);
  return x;
}

function bounds(slots: Slots, bones: Bones): Json {
  const seen = Object.values(slots).filter(({ alpha = 1 }) => alpha > 0);
  const boxes = (seen.length ? seen : Object.values(slots)).map((slot) => {
    const bone = boneOf(bones, slot.bone);
    const { x, y, width, height } = attachment(slot, bone);
    const [bx, by] = bone.at;
    return [bx + x - width / 2, by + y - height / 2, bx + x + width / 2, by + y + height / 2] as const;
  });
  const least = (i: 0 | 1) => Math.floor(Math.min(...boxes.map((box) => box[i])));
  const most = (i: 2 | 3) => Math.ceil(Math.max(...boxes.map((box) => box[i])));
  const [x, y] = [least(0), least(1)];
  return { x, y, width: most(2) - x, height: most(3) - y };
}
