// The rooms by id: their walls, the position of their furniture, and the parts that each level adds.
import { roomSpots } from '#content/art/roomSpots';
import { bath } from './rooms/bath.mjs';
import { bay } from './rooms/bay.mjs';
import { bedroom, kitchen, livingRoom } from './rooms/cottage.mjs';
import { greenhouse } from './rooms/greenhouse.mjs';
import { lake } from './rooms/lake.mjs';
import { moonlight } from './rooms/moonlight.mjs';
import { music } from './rooms/music.mjs';
import { riverside } from './rooms/riverside.mjs';
import { studio } from './rooms/studio.mjs';
import { study } from './rooms/study.mjs';
import { terrace } from './rooms/terrace.mjs';
import { toyRoom } from './rooms/toys.mjs';

/**
 * Rooms by id. Each has `walls` and `objects`: its furniture, with the parts of each level (format:
 * content/anim/recipes/rooms.mjs). The positions are in content/art/roomSpots.ts.
 */
const furnished = {
  1060001: livingRoom,
  1060002: kitchen,
  1060003: bedroom,
  1060004: study,
  1060005: greenhouse,
  1060006: studio,
  1060007: bath,
  1060008: music,
  1060009: toyRoom,
  1060010: terrace,
};

export const rooms = {
  ...Object.fromEntries(
    Object.entries(furnished).map(([id, { walls, objects }]) => [
      id,
      {
        walls,
        objects: Object.fromEntries(
          Object.entries(roomSpots[id]).map(([name, { at, steps }]) => [
            name,
            { spot: at, levels: objects[name], works: steps.map(({ work }) => work) },
          ]),
        ),
      },
    ]),
  ),
  1069001: riverside,
  1069002: moonlight,
  1530001: bay,
  1530002: lake,
};
