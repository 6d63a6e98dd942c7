// The collection book with two incomplete item lines.
import { atlasFrame } from '#engine/assets/formats';
import { node } from '#engine/prefab/builder';
import { bookPage, pageHeight } from '../kit/book';
import { cloth } from '../kit/sampleGround';
import { bookView } from '../remote/-views/atlas/atlas_view';

const things = (line: string, ...codes: readonly string[]) =>
  codes.map((code) => atlasFrame('remote/-merge/init/icon_merge_items', `${line}/item_${line}_${code}`));
const bread = things('bread', '1f33e', '1f36a', '1f968', '1f950', '1f35e', '1f9c7', '1f95e', '1f967', '1f370', '1f382');
const tea = things('drink', '1fad8', '1f95b', '1f375', '2615', '1f9c3', '1f9cb', '1f379');

export default node(
  'book',
  { size: [750, 1334] },
  [],
  [
    cloth(),
    bookView([
      bookPage(
        {
          title: '面包',
          description: '一粒小麦，能长成一整场生日。',
          itemPictures: bread,
          claimedCount: 7,
          unclaimedCount: 1,
        },
        [0, -14],
      ),
      bookPage(
        {
          title: '茶饮',
          description: '外婆说，急事也要先泡杯茶。',
          itemPictures: tea,
          claimedCount: 3,
          unclaimedCount: 1,
        },
        [0, -24 - pageHeight(10)],
      ),
    ]),
  ],
);
