// Maps of the gem mine event, drawn as text: "#" is a block of ice, "." is no cell, a letter is a block of ice above a
// gem. `GEMS` has the kind of gem for each letter.
// If a map has two gems of one kind, one of them has a capital letter. A gem can be rotated.
const GEMS = {
  p: { image: 'pearl', wide: 1, high: 1 },
  e: { image: 'emerald', wide: 1, high: 2 },
  s: { image: 'sapphire', wide: 1, high: 3 },
  r: { image: 'ruby', wide: 2, high: 2 },
  h: { image: 'heart', wide: 2, high: 2 },
  t: { image: 'topaz', wide: 2, high: 3 },
  a: { image: 'amethyst', wide: 3, high: 3 },
};
/** Side of a cell in pixels. */
const CELL = 80;

const drawings = [
  // two maps for level 1
  ['rr#', 'rr#', '#ee'],
  ['.ee.', '#rr#', '#rr#', '.##.'],
  // two maps for level 2
  ['##hh', 'e#hh', 'e###', '#EE#'],
  ['#sss', '##rr', 'e#rr', 'e###'],
  // two maps for level 3
  ['.e.#.', '#e#hh', 'ssshh', '.###.', '..#..'],
  ['.###.', '##tt#', 'eett#', '##tt#', '.p##.'],
  // two maps for level 4
  ['rr##e', 'rr##e', '##hh#', 'p#hh#', '#sss#'],
  ['##ee#', 'tt##s', 'tt#Es', 'tt#Es', '##p##'],
  // two maps for level 5
  ['.####.', '##rr##', '##rr#e', 'sss##e', '##hh##', '.#hh#.'],
  ['.####.', 'tt##ee', 'tt#rr#', 'tt#rr#', '##sss#', '.p##P.'],
  // four maps for level 6 and higher levels
  ['aaa##e', 'aaa##e', 'aaa###', '##hh#s', 'rrhh#s', 'rr###s'],
  ['#..e..#', '##.e.##', '#rr#hh#', '#rr#hh#', 'sss###p', '#tttEE#', '#ttt###'],
  ['..###..', '.#aaa#.', '##aaa#e', '##aaaPe', '#sss###', '.#hh##.', '..hh#..'],
  ['rr#.#hh', 'rr###hh', '##ttt##', '.#ttt#.', '#s###p#', '#s#E##e', '#s.E.#e'],
];

/** Sorts the gems so that the largest one is in the middle of the list. The crown shows it in its middle slot. */
function crowned(gems) {
  const row = [];
  for (const gem of gems.toSorted((a, b) => b.occupy.length - a.occupy.length)) {
    if (row.length % 2) row.unshift(gem);
    else row.push(gem);
  }
  return row;
}

function gemAt(rows, letter) {
  const cells = rows.flatMap((row, y) => [...row].flatMap((sign, x) => (sign === letter ? [{ x, y }] : [])));
  const [xs, ys] = [cells.map(({ x }) => x), cells.map(({ y }) => y)];
  const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
  const { image, wide, high } = GEMS[letter.toLowerCase()];
  const size = [right - left + 1, bottom - top + 1];
  const lies = size[0] === high && size[1] === wide && wide !== high;
  if (cells.length !== wide * high || (!lies && (size[0] !== wide || size[1] !== high)))
    throw new Error(`The gem "${letter}" must cover ${wide} x ${high} cells.\n${rows.join('\n')}`);
  const middle = rows.length / 2;
  return {
    id: letter,
    occupy: cells.map(({ x, y }) => y * rows.length + x),
    image,
    anchorX: ((left + right + 1) / 2 - middle) * CELL,
    anchorY: (middle - (top + bottom + 1) / 2) * CELL,
    rotate: lies ? 90 : 0,
  };
}

const mapOf = (rows) => ({
  ground: { data: rows.flatMap((row) => [...row].map((sign) => (sign === '.' ? 0 : 1))) },
  stones: crowned([...new Set(rows.join('').replaceAll(/[#.]/g, ''))].map((letter) => gemAt(rows, letter))),
});

/**
 * The maps, by the name of the file that the game loads. The number in the name is that of the map, not of the level.
 */
export default Object.fromEntries(drawings.map((rows, i) => [`level${i + 1}`, mapOf(rows)]));
