// Builds Spine 4.3 skeletons from recipes: bones with pivots, slots with pictures, animations made of moves.
// Everything is in design pixels, y up, angles counter-clockwise, times in seconds.

const curves = {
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
};

const round = (value, digits = 3) => Number(value.toFixed(digits));
const scales = (prop) => prop === 'scalex' || prop === 'scaley';

// ---- tracks: the atoms that every move returns

/** One property over time. A key is [time, value, ease]; the ease shapes the way to this key, "step" jumps to it. */
export const track = (target, prop, ...keys) => ({ target, prop, keys });
export const event = (time, name) => ({ event: name, time });
/** Makes the animation last at least this long. */
export const length = (time) => ({ length: time });
/** The same moves, later. */
export const at = (delay, ...moves) =>
  moves.flat(Infinity).map((move) => {
    if (move.keys) return { ...move, keys: move.keys.map(([time, ...rest]) => [time + delay, ...rest]) };
    return 'event' in move ? { ...move, time: move.time + delay } : { length: move.length + delay };
  });

const bezier = ([x1, y1, x2, y2], x) => {
  const along = (a, b, t) => 3 * a * t * (1 - t) ** 2 + 3 * b * t * t * (1 - t) + t ** 3;
  let low = 0,
    high = 1;
  for (let i = 0; i < 24; i++) {
    const middle = (low + high) / 2;
    if (along(x1, x2, middle) < x) low = middle;
    else high = middle;
  }
  return along(y1, y2, low);
};

const valueAt = ({ keys }, time) => {
  const next = keys.findIndex((key) => key[0] > time);
  if (next === 0) return keys[0][1];
  if (next < 0) return keys.at(-1)[1];
  const [[t1, v1], [t2, v2, ease = 'linear']] = [keys[next - 1], keys[next]];
  if (ease === 'step') return v1;
  const share = (time - t1) / (t2 - t1);
  return v1 + (v2 - v1) * (curves[ease] ? bezier(curves[ease], share) : share);
};

const simplify = (points, tolerance) => {
  if (points.length < 3) return points;
  const [[t1, v1], [t2, v2]] = [points[0], points.at(-1)];
  let worst = 0,
    split = 0;
  points.forEach(([t, v], i) => {
    const off = Math.abs(v - (v1 + ((v2 - v1) * (t - t1)) / (t2 - t1)));
    if (off > worst) [worst, split] = [off, i];
  });
  if (worst <= tolerance) return [points[0], points.at(-1)];
  return [...simplify(points.slice(0, split + 1), tolerance).slice(0, -1), ...simplify(points.slice(split), tolerance)];
};

/**
 * Several moves may act on one property at once: offsets and angles add up, scales multiply.
 * Stretches where only one of them moves keep its easing; the others are sampled at 30 frames a second.
 */
function blend(tracks, prop) {
  const keys = tracks.length === 1 ? tracks[0].keys : joined(tracks, prop);
  // Before its first key a property would fall back to the recipe's pose.
  return keys[0][0] > 0 && keys[0][1] !== (scales(prop) ? 1 : 0) ? [[0, keys[0][1]], ...keys] : keys;
}

function joined(tracks, prop) {
  const join = scales(prop) ? (a, b) => a * b : (a, b) => a + b;
  const total = (time) => tracks.map((each) => valueAt(each, time)).reduce(join);
  const stretches = tracks
    .flatMap((owner) =>
      owner.keys.slice(1).map((key, i) => ({
        owner,
        from: owner.keys[i][0],
        to: key[0],
        ease: key[2],
        still: key[1] === owner.keys[i][1],
      })),
    )
    .filter(({ still, from, to }) => !still && to > from)
    .sort((a, b) => a.from - b.from);
  const groups = [];
  for (const stretch of stretches) {
    const last = groups.at(-1);
    if (last && stretch.from < last.to - 1e-6) {
      last.members.push(stretch);
      last.to = Math.max(last.to, stretch.to);
    } else groups.push({ from: stretch.from, to: stretch.to, members: [stretch] });
  }
  const keys = [[Math.min(...tracks.map((each) => each.keys[0][0])), 0]];
  keys[0][1] = total(keys[0][0]);
  for (const { from, to, members } of groups) {
    if (from > keys.at(-1)[0]) keys.push([from, total(from)]);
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
        .map((time) => [time, total(time)]);
      keys.push(...simplify(points, scales(prop) ? 0.003 : 0.2).slice(1));
    }
  }
  return keys;
}

/** What is seen is decided by the move that started last; before the first one the slot is as the recipe has it, or unseen if it is to fade in. */
function override(tracks, rest) {
  const sorted = [...tracks].sort((a, b) => a.keys[0][0] - b.keys[0][0]);
  const keys = sorted.flatMap(({ keys: own }, i) => {
    const end = sorted[i + 1]?.keys[0][0] ?? Infinity;
    return own.filter(([time]) => time < end).map(([time, value, ease], k) => [time, value, k ? ease : 'step']);
  });
  const fadesIn = sorted[0].keys.length > 1 && keys[0][1] === 0;
  if (keys[0][0] > 0) keys.unshift([0, fadesIn ? 0 : rest]);
  return keys;
}

// ---- writing the file

const curveOf = (keys, i) => {
  const next = keys[i + 1];
  if (!next) return {};
  if (next[2] === 'step') return { curve: 'stepped' };
  const curve = curves[next[2] ?? 'linear'];
  if (curve === undefined) throw new Error(`unknown ease ${next[2]}`);
  if (!curve || next[1] === keys[i][1]) return {};
  const [[t1, v1], [t2, v2]] = [keys[i], next];
  const [x1, y1, x2, y2] = curve;
  return {
    curve: [t1 + (t2 - t1) * x1, v1 + (v2 - v1) * y1, t1 + (t2 - t1) * x2, v1 + (v2 - v1) * y2].map((value) =>
      round(value),
    ),
  };
};

const timeline = (keys, value) =>
  keys.map((key, i) => ({ ...(key[0] > 0 && { time: round(key[0]) }), ...value(key[1]), ...curveOf(keys, i) }));
/** The file leaves out what is as usual. */
const unless = (usual) => (value) => (round(value) === usual ? {} : { value: round(value) });
const hex = (share) =>
  Math.round(Math.min(1, Math.max(0, share)) * 255)
    .toString(16)
    .padStart(2, '0');

/** The object below these keys, made when missing. */
function within(object, ...keys) {
  let found = object;
  for (const key of keys) {
    found[key] ??= {};
    found = found[key];
  }
  return found;
}

function animation(moves, { bones, slots }) {
  const flat = moves.flat(Infinity);
  const grouped = new Map();
  for (const move of flat.filter((each) => each.keys)) {
    const key = `${move.target} ${move.prop}`;
    grouped.set(key, [...(grouped.get(key) ?? []), move]);
  }
  const json = {};
  const put = (kind, target, prop, keys) => {
    within(json, kind, target)[prop] = keys;
  };
  for (const tracks of grouped.values()) {
    const [{ target, prop }] = tracks;
    if (prop === 'alpha' || prop === 'picture' || prop === 'bend') {
      const slot = slots[target];
      if (!slot) throw new Error(`no slot ${target}`);
      if (prop === 'alpha') put('slots', target, 'alpha', timeline(override(tracks, slot.alpha ?? 1), unless(0)));
      else if (prop === 'picture')
        put(
          'slots',
          target,
          'attachment',
          override(tracks, slot.pic.name).map(([time, name]) => ({ time: round(time), name })),
        );
      else {
        const keys = timeline(override(tracks, 0), (value) =>
          value ? { vertices: slot.mesh.bend.map((offset) => round(offset * value, 1)) } : {},
        );
        // A deformation is mixed from pose to pose, so its curve runs from 0 to 1.
        for (const key of keys) if (Array.isArray(key.curve)) delete key.curve;
        within(json, 'attachments', slot.skin ?? 'default', target)[slot.pic.name] = { deform: keys };
      }
    } else {
      if (!bones[target] && target !== 'root') throw new Error(`no bone ${target}`);
      const name = { x: 'translatex', y: 'translatey' }[prop] ?? prop;
      put('bones', target, name, timeline(blend(tracks, prop), unless(scales(prop) ? 1 : 0)));
    }
  }
  const events = flat.filter((each) => 'event' in each).sort((a, b) => a.time - b.time);
  if (events.length) json.events = events.map(({ time, event: name }) => ({ time: round(time), name }));
  const shortest = Math.max(0, ...flat.map((each) => each.length ?? 0));
  const lasts = Math.max(0, ...flat.map((each) => each.keys?.at(-1)[0] ?? each.time ?? 0));
  // The runtime takes the last key for the end.
  if (shortest > lasts) put('bones', 'root', 'shearx', [{ time: 0 }, { time: round(shortest) }]);
  return json;
}

const attachment = (slot, bone) => {
  const { pic, turn = 0, scale = 1 } = slot;
  const [x, y] = slot.place ?? bone.at;
  const [left, top, width, height] = pic.box;
  const [sx, sy] = Array.isArray(scale) ? scale : [scale, scale];
  const angle = (turn * Math.PI) / 180;
  // The picture hangs on its own origin, the file wants its middle.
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

/** A picture on a net whose points hang on the slot's bone and, the more the higher `up` says, on a second one. */
const net = (slot, bones, order) => {
  const { columns, rows, second, up } = slot.mesh;
  const [left, top, width, height] = slot.pic.box;
  const [x0, y0] = slot.place ?? bones[slot.bone].at;
  const uvs = [],
    vertices = [],
    triangles = [],
    bend = [];
  const wide = columns.length;
  for (const [r, row] of rows.entries()) {
    for (const [c, column] of columns.entries()) {
      uvs.push(round(column, 4), round(row, 4));
      const [x, y] = [x0 + left + column * width, y0 - top - row * height];
      const share = second ? round(up(row), 2) : 0;
      const hung = [
        [slot.bone, 1 - share],
        [second, share],
      ].filter(([, weight]) => weight > 0);
      const offset = slot.mesh.move(column, row);
      vertices.push(hung.length);
      for (const [name, weight] of hung) {
        vertices.push(
          order.indexOf(name) + 1,
          round(x - bones[name].at[0], 2),
          round(y - bones[name].at[1], 2),
          weight,
        );
        bend.push(offset[0] * width, -offset[1] * height);
      }
      if (r && c) {
        const here = r * wide + c;
        triangles.push(here - wide - 1, here - wide, here, here - wide - 1, here, here - 1);
      }
    }
  }
  slot.mesh.bend = bend;
  return { type: 'mesh', path: slot.pic.name, uvs, triangles, vertices, hull: 4, width, height };
};

/** A bone of its own for a picture of the same name; `place` puts the picture's origin elsewhere than on the bone. */
export const piece = (name, pic, { at: pivot, parent, ...slot } = {}) => ({
  bones: { [name]: { at: pivot, parent } },
  slots: { [name]: { bone: name, pic, ...slot } },
});
/** A bone without a picture. */
export const joint = (name, bone = {}) => ({ bones: { [name]: { ...bone } }, slots: {} });

/**
 * parts, back to front: { bones: { name: { at, parent, scale } }, slots: { name: { bone, pic, place, turn, scale, alpha, mesh, more, skin } } }
 * animations: { name: [moves] }
 * `more` holds further pictures that the slot can show (the move "picture"), `skin` keeps a slot's pictures for one skin or a list of them.
 * `shift` moves the whole figure against its origin.
 */
export function skeleton({ parts, animations, shift }) {
  const [bones, slots] = ['bones', 'slots'].map((kind) => {
    const entries = parts.flat(Infinity).flatMap((part) => Object.entries(part[kind]));
    const twice = entries.find(([name], i) => entries.findIndex(([other]) => other === name) !== i);
    if (twice) throw new Error(`two ${kind} are named ${twice[0]}`);
    return Object.fromEntries(entries);
  });
  for (const [name, bone] of Object.entries(bones)) {
    bone.at ??= [0, 0];
    if (bone.parent && !bones[bone.parent]) throw new Error(`bone ${name}: no bone ${bone.parent}`);
  }
  const depth = (name) => (bones[name].parent ? depth(bones[name].parent) + 1 : 0);
  const order = Object.keys(bones).sort((a, b) => depth(a) - depth(b));
  const skins = { default: {} };
  const pictures = new Map();
  for (const [name, slot] of Object.entries(slots)) {
    const bone = bones[slot.bone];
    if (!bone) throw new Error(`slot ${name}: no bone ${slot.bone}`);
    for (const pic of [slot.pic, ...(slot.more ?? [])]) {
      const same = pictures.get(pic.name);
      if (same && JSON.stringify(same) !== JSON.stringify(pic)) throw new Error(`two pictures are named ${pic.name}`);
      pictures.set(pic.name, pic);
      const shown = slot.mesh ? net(slot, bones, order) : attachment({ ...slot, pic }, bone);
      for (const skin of [slot.skin ?? 'default'].flat()) within(skins, skin, name)[pic.name] = shown;
    }
  }
  const events = [
    ...new Set(Object.values(animations).flatMap((moves) => moves.flat(Infinity).flatMap((move) => move.event ?? []))),
  ];
  const json = {
    skeleton: { spine: '4.3.13', ...bounds(slots, bones) },
    bones: [
      { name: 'root', ...(shift && { x: shift[0], y: shift[1] }) },
      ...order.map((name) => {
        const {
          at: [x, y],
          parent,
          scale = 1,
        } = bones[name];
        const [px, py] = parent ? bones[parent].at : [0, 0];
        const [scaleX, scaleY] = Array.isArray(scale) ? scale : [scale, scale];
        return {
          name,
          parent: parent ?? 'root',
          x: round(x - px, 2),
          y: round(y - py, 2),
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
      Object.entries(animations).map(([name, moves]) => [name, animation(moves, { bones, slots })]),
    ),
  };
  return { json, pictures: [...pictures.values()] };
}

function bounds(slots, bones) {
  const seen = Object.values(slots).filter(({ alpha = 1 }) => alpha > 0);
  const boxes = (seen.length ? seen : Object.values(slots)).map((slot) => {
    const { x, y, width, height } = attachment(slot, bones[slot.bone]);
    const [bx, by] = bones[slot.bone].at;
    return [bx + x - width / 2, by + y - height / 2, bx + x + width / 2, by + y + height / 2];
  });
  const [x, y] = [0, 1].map((i) => Math.floor(Math.min(...boxes.map((box) => box[i]))));
  const [right, top] = [2, 3].map((i) => Math.ceil(Math.max(...boxes.map((box) => box[i]))));
  return { x, y, width: right - x, height: top - y };
}
