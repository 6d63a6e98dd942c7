// Cells of the map page: `roadMapCell` for a room, `chapterItem` for a chapter. The parameter `filled` is example data.
import { atlasFrame } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { AssetHolder } from '#framework/views/AssetHolder';
import { Loading } from '#framework/views/Loading';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { progressBar } from './bars';
import { button, press, roundButton } from './buttons';
import { lookUp } from './cells';
import { chip, tag } from './marks';
import { clock } from './people';
import { icon, picture, sprite } from './picture';
import { text, type } from './text';

const MAP = 'remote/-views/roomroadmap/textures/map';
type MapFrame = AtlasFrames[typeof MAP];
const mapFrame = (name: MapFrame) => asset('spriteFrame', atlasFrame(MAP, name));
const mapSprite = (name: MapFrame, place: NodeProps = {}): ComponentDraft =>
  part(Sprite, {
    sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw,
    spriteFrame: mapFrame(name),
    atlas: asset('spriteAtlas', MAP),
  });
const mapPicture = (name: string, shown: MapFrame, place: NodeProps = {}): NodeDraft =>
  node(name, place, [mapSprite(shown, place)]);

export type RoomState = 'finished' | 'building' | 'locked';

export interface RoadMapCell {
  readonly state?: RoomState;
  readonly no?: string;
  readonly title?: string;
  /** Path of the picture that shows the finished room. */
  readonly shown?: string;
  readonly built?: readonly [done: number, all: number];
  readonly here?: boolean;
  /** True to mirror the path between the rooms. */
  readonly odd?: boolean;
}

export const ROW_HEIGHT = 480;
const PICTURE_PLACE = { size: [520, 376], at: [0, 30] } as const;
const LOCK_POSITION = [0, -70] as const;
const FRAME_PLACE = { size: [564, 420], at: [0, 30] } as const;

export function roadMapCell(filled: RoadMapCell = {}, at?: readonly [number, number]): NodeDraft {
  const { state = 'building', no = '1-1.', title = '客厅', shown, built = [3, 8], here = false, odd = false } = filled;
  const [finished, building, locked] = [state === 'finished', state === 'building', state === 'locked'];
  const shut = node(
    'locked',
    { active: locked },
    [],
    [
      // Light in the gap between the curtains.
      picture('light', 'glow', { size: [360, 420], at: [0, 10] }, { tint: 0xffc94d }),
      mapPicture('drapes', 'drapes', { at: [0, 30] }),
      icon('lock', 118, { at: LOCK_POSITION }, 'lock'),
      chip('hint', '布置好上一间就开门', { width: 280, height: 48, words: true, at: [0, -172] }),
    ],
  );
  const plate = { size: [236, 56], at: [-128, 222] } as const;
  const count = { size: [104, 56], at: [-208, 224] } as const;
  const bar = progressBar('progress_bar', { width: 196, progress: built[0] / built[1], at: [-22, 3] });
  const pill = { size: [356, 60], at: [0, -172] } as const;
  const children = [
    mapPicture('bg', 'row', odd ? { scale: [-1, 1] } : {}),
    picture('frame', 'frame', FRAME_PLACE),
    node('loading', { at: PICTURE_PLACE.at }, [sprite('loading'), part(Loading)]),
    node('thumbnail', PICTURE_PLACE, [
      part(Sprite, {
        sizeMode: SpriteSize.Custom,
        grey: locked,
        ...(shown && { spriteFrame: asset('spriteFrame', shown) }),
      }),
    ]),
    shut,
    // The animation of the opening curtains. It is drawn behind the room's number, name and progress.
    node('unlock_spine', { at: LOCK_POSITION, active: false }, [
      part(Skeleton, { data: asset('spine', 'remote/-views/roomroadmap/spine/Unlock') }),
      part(SpineExtender),
    ]),
    picture('plate', 'pill', plate),
    picture('tittle', locked ? 'tag-grey' : 'tag', count, { changes: true }),
    text('count_label', no, {
      ...type.number,
      size: 26,
      on: locked ? 'grey' : 'coral',
      at: [count.at[0], count.at[1] + 4],
    }),
    text('name_label', title, {
      ...type.heading,
      color: locked ? color.ink5 : color.ink9,
      size: 28,
      at: [plate.at[0] + 46, plate.at[1] + 2],
      width: 124,
    }),
    node(
      'progress',
      { ...pill, active: building },
      [sprite('pill', pill)],
      [
        mapPicture('icon', 'res_0', { size: [60, 60], at: [-150, 2] }),
        bar,
        text('progress_label', built.join('/'), { ...type.number, size: 24, at: [126, 3] }),
      ],
    ),
    node(
      'done',
      { active: finished },
      [],
      [
        picture('check', 'check', { at: [-216, -118], scale: 1.7 }),
        tag('finish', '点亮了', { color: 'mint', at: [-116, -120], width: 132 }),
        tag('activity_finish', '完成', { color: 'coral', at: [-116, -120], width: 132, active: false }),
      ],
    ),
    roundButton('watch_btn', 'sign-play', { side: 88, at: [120, -134], active: finished }),
    roundButton('share_button', 'sign-share', { side: 88, color: 'green', at: [220, -134], active: finished }),
    button('entry_button', '去这里', { size: 'M', width: 190, at: [170, -120], active: false }),
    tag('current_label', '在这里', { color: 'mint', at: [200, 222], width: 140, active: here }),
    clock('time', '已结束', { at: [190, 222], active: false }),
  ];
  return node(
    'road_map_cell',
    { size: [750, ROW_HEIGHT], ...(at && { at }) },
    [
      lookUp(children),
      part(AssetHolder, {
        sprites: (['build_progress', 'build_progress_2', 'res_0', 'icon_heart'] as const).map(mapFrame),
      }),
    ],
    children,
  );
}

export interface ChapterCard {
  readonly state?: 'finished' | 'open' | 'shut' | 'coming';
  readonly odd?: boolean;
  /** Path of the atlas with the chapter's pictures. */
  readonly own?: string;
  readonly passed?: readonly [done: number, all: number];
  readonly large?: boolean;
}

/** A chapter in the row at the bottom of the page. */
export function chapterItem(filled: ChapterCard = {}, at?: readonly [number, number]): NodeDraft {
  const { state = 'open', odd, own, passed = [2, 5], large } = filled;
  const open = state === 'finished' || state === 'open';
  const coming = state === 'coming';
  const ground = open ? (odd ? 'character_bg01' : 'character_bg02') : 'character_bg_grey';
  const ownFrame = (name: string) => asset('spriteFrame', atlasFrame(own ?? '', open ? name : `${name}_gray`));
  const face = coming ? mapFrame('character00') : own ? ownFrame('character') : undefined;
  const name = coming ? mapFrame('comming_soon') : own ? ownFrame('chapter_name') : undefined;
  const children = [
    mapPicture('icon_bg', ground),
    node('loading', { at: [0, 46], scale: 0.6, active: false }, [sprite('loading'), part(Loading)]),
    node('character', { at: [0, 54], size: [116, 116] }, [part(Sprite, face ? { spriteFrame: face } : {})]),
    node('name', { at: [0, coming ? -40 : -20] }, [
      part(Sprite, { sizeMode: SpriteSize.Raw, ...(name && { spriteFrame: name }) }),
    ]),
    node(
      'progress',
      { at: [0, -58], active: !coming },
      [],
      [
        progressBar('progress_bar', {
          width: 156,
          progress: passed[0] / passed[1],
          label: passed.join('/'),
          active: open,
        }),
        text('unlcok_label', '还没到这里', { ...type.hint, size: 26, active: !open }),
      ],
    ),
    picture('build_complete', 'check', { at: [72, 78], scale: 0.72, active: state === 'finished' }),
    icon('icon_lock', 60, { at: [72, 76], active: coming }, 'lock'),
    picture('red_dot', 'dot', { at: [78, 84], active: false }),
  ];
  const select = node('select_btn', { size: [200, 220], touch: [200, 220] }, [press()], children);
  return node(
    'chapter_item',
    { size: [200, 220], ...(at && { at }), scale: large ? 0.95 : 0.8 },
    [lookUp([select]), part(AssetHolder, { atlas: [asset('spriteAtlas', MAP)] })],
    [select],
  );
}
