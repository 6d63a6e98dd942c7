// The routes of the dice event, in the format of the Tiled map editor. Each one is a closed loop around the board, and
// starts at field 1.
const BOARD = { width: 1255, height: 1670 };
const FIELDS = 30;
const FIELD = { width: 104, height: 84 };

/** Points on each route, in pixels from the centre of the board, with y up. The first point is the start. */
const ways = {
  lake: [
    [-130, -379],
    [-105, -243],
    [40, -215],
    [140, -278],
    [180, -384],
    [318, -370],
    [352, -246],
    [286, -137],
    [330, -23],
    [344, 108],
    [318, 240],
    [178, 270],
    [50, 221],
    [-88, 270],
    [-240, 285],
    [-340, 205],
    [-318, 81],
    [-352, -41],
    [-338, -174],
    [-352, -300],
    [-262, -384],
  ],
  hills: [
    [0, -388],
    [150, -360],
    [290, -384],
    [350, -278],
    [262, -174],
    [316, -61],
    [350, 56],
    [270, 148],
    [322, 258],
    [182, 288],
    [66, 216],
    [-70, 212],
    [-186, 288],
    [-326, 258],
    [-268, 148],
    [-350, 56],
    [-318, -61],
    [-264, -174],
    [-350, -278],
    [-286, -384],
    [-148, -360],
  ],
};

/** Returns a smooth closed curve through the points, with 60 points for each section. */
function curve(points) {
  const at = (i) => points[(i + points.length) % points.length];
  const between = (i, t, axis) => {
    const [a, b, c, d] = [at(i - 1), at(i), at(i + 1), at(i + 2)].map((point) => point[axis]);
    return b + (t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))) / 2;
  };
  return points.flatMap((_, i) => Array.from({ length: 60 }, (_, k) => [0, 1].map((axis) => between(i, k / 60, axis))));
}

/** Returns the positions of the fields, at equal distances along the route. */
function fieldsOf(points) {
  const fine = curve(points);
  let all = 0;
  const far = fine.map(([x, y], i) => {
    const [nextX, nextY] = fine[(i + 1) % fine.length];
    const before = all;
    all += Math.hypot(nextX - x, nextY - y);
    return before;
  });
  return Array.from({ length: FIELDS }, (_, i) => fine[far.findLastIndex((each) => each <= (all * i) / FIELDS)]);
}

/**
 * Returns a field as an object of the Tiled map editor. x and y are the lower left corner of the field, and y points
 * down.
 */
const fieldAt = ([x, y], i) => ({
  name: `${i + 1}_${i === 0 ? 's' : i === FIELDS - 1 ? 'e' : 'g'}`,
  x: Math.round(x + (BOARD.width - FIELD.width) / 2),
  y: Math.round((BOARD.height + FIELD.height) / 2 - y),
  ...FIELD,
});

/** The routes, by the name of the file that the game loads. */
export default Object.fromEntries(
  Object.entries(ways).map(([name, points]) => [
    name,
    { ...BOARD, layers: [{ type: 'objectgroup', name: 'map', objects: fieldsOf(points).map(fieldAt) }] },
  ]),
);
