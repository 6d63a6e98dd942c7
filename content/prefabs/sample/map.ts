// The page with the rooms of a chapter: a finished one, one that is being furnished, and a locked one.
import { atlasFrame } from '#engine/assets/formats';
import { nestedPrefab, node } from '#engine/prefab/builder';
import { chapterItem, ROW_HEIGHT, roadMapCell } from '../kit/roadMap';
import { chapterMap } from '../remote/-views/roomroadmap/chapter_map_view';

const folder = 'remote/-chapterResource/chapater1';
const shown = (id: number) => atlasFrame(`${folder}/highlight`, `${id}`);
const own = `${folder}icon/texture`;
const at = (row: number) => [375, 110 - row * ROW_HEIGHT] as const;

const map = chapterMap(
  [
    roadMapCell({ state: 'finished', no: '1-2.', title: '厨房', shown: shown(1060002), odd: true }, at(-1)),
    roadMapCell({ no: '1-3.', title: '卧室', shown: shown(1060003), built: [7, 12], here: true }, at(0)),
    roadMapCell({ state: 'locked', no: '1-4.', title: '书房', shown: shown(1060004), odd: true }, at(1)),
  ],
  [
    chapterItem({ own, passed: [2, 5], large: true }),
    chapterItem({ state: 'coming' }),
    chapterItem({ state: 'coming' }),
  ],
);

export default node(
  'map',
  { size: [750, 1334] },
  [],
  [map, nestedPrefab('status', 'gameassets/-views/status/status_bar_view')],
);
