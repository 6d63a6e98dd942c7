import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, press, roundButton } from '../../../../kit/buttons';
import { eventPage } from '../../../../kit/event';
import { bubble } from '../../../../kit/marks';
import { card, panel } from '../../../../kit/panels';
import { inline, picture } from '../../../../kit/picture';
import { grid, within } from '../../../../kit/place';
import { actor } from '../../../../kit/stage';
import { text, type } from '../../../../kit/text';
import { signArt, signCell, whipArt, yard } from '../../../../kit/zodiac';

const FOLDER = 'remote/-activity/-yearseve/exchange';
const at = within(750, 960);
const LIST_WIDTH = 702;
/** Height of the closed list, in which one group is visible. */
const CLOSED_HEIGHT = 202;

const cells = grid(4, 3, [160, 154], 4).map(([x, y], i) => signCell(`zodiac${i + 1}`, { at: [x, y + 9] }));

const figure = (name: string, file: string, place: NodeProps = {}): NodeDraft =>
  node(name, { ...place, active: false }, [part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`) })]);

/** A short message below the zodiac signs. */
const tip = (name: string, words: string): NodeDraft =>
  node(
    name,
    { active: false },
    [],
    [bubble('paper', { width: 460, height: 96 }), text('words', words, { ...type.name, width: 420 })],
  );

/** The content of the list: the groups of zodiac signs. */
const groups = node('group_layout', { size: [LIST_WIDTH, CLOSED_HEIGHT], anchor: [0.5, 1], at: [0, CLOSED_HEIGHT] }, [
  part(Layout, {
    type: LayoutType.Vertical,
    resizeMode: ResizeMode.Container,
    spacingY: 8,
    padding: { top: 8, bottom: 8, left: 0, right: 0 },
  }),
]);
const reel = node(
  'reel_scroll',
  {},
  [],
  [
    // The background of the list. It reaches 30 units below the list.
    card('reel_ground', { at: [0, -30], size: [LIST_WIDTH, CLOSED_HEIGHT + 96], anchor: [0.5, 0] }),
    node(
      'reel_mask',
      { size: [LIST_WIDTH, CLOSED_HEIGHT], anchor: [0.5, 0] },
      [part(StencilMask)],
      [
        node(
          'scroll_view',
          { size: [LIST_WIDTH, CLOSED_HEIGHT], anchor: [0.5, 0] },
          [part(ScrollView, { content: groups, vertical: true, horizontal: false })],
          [groups],
        ),
      ],
    ),
    node(
      'reel_top',
      { size: [LIST_WIDTH, 58], at: [0, CLOSED_HEIGHT + 30] },
      [],
      [
        node('touch_btn', { size: [LIST_WIDTH, 88] }),
        text('reel_title', '谁和谁是老搭档', { ...type.name }),
        node(
          'state_btn',
          { at: [300, 4], size: [88, 88] },
          [press()],
          [
            picture('open', 'sign-next', { size: [48, 48], angle: 90 }, { tint: color.wood7 }),
            picture('close', 'sign-next', { size: [48, 48], angle: -90, active: false }, { tint: color.wood7 }),
          ],
        ),
      ],
    ),
  ],
);

export default eventPage('years_eve_pray_view', {
  title: '生肖祈愿',
  ground: whipArt.sprite('temple', { size: [1600, 2400] }),
  cloth: false,
  behind: yard(),
  assets: {
    atlas: [whipArt.atlas, signArt.atlas],
    prefabs: ['reward', 'gorup_item'].map((name) => asset('prefab', `${FOLDER}/${name}`)),
  },
  head: [roundButton('dragon_gift_btn', 'gift', { color: 'gold', side: 80, at: [315, -156], active: false })],
  body: [
    whipArt.picture('cloud_left', 'cloud', { at: at(92, 806), scale: 0.7 }),
    whipArt.picture('cloud_right', 'cloud', { at: at(658, 806), scale: [-0.7, 0.7] }),
    actor('rabbit', 'gameassets/tasknpcspine-4/NPC1', { plays: 'NormalIdle1', at: at(92, 806), scale: 0.84 }),
    actor('frog', 'remote/tasknpcspine-j/NPC10', { plays: 'NormalIdle1', at: at(658, 806), scale: [-0.84, 0.84] }),
    panel('panel', { at: at(375, 262), size: [LIST_WIDTH, 506] }),
    node('zodiac', { at: at(375, 262), size: [LIST_WIDTH, 480] }, [], cells),
    picture('offered', 'pill', { at: at(375, 582), size: [520, 116] }),
    text('choose_hint', '选几位生肖，看看换什么', { ...type.name, at: at(375, 582), width: 470 }),
    inline('rewards', 16, { at: at(375, 584), size: [480, 104] }, []),
    figure('dragon', 'dragon', { at: at(375, 566), scale: 0.86 }),
    button('exchange_btn', '祈愿', { size: 'L', width: 360, at: at(375, 712) }),
    node(
      'tip_view',
      { at: at(375, 582) },
      [],
      [tip('tip_collect', '先攒爆竹，换来生肖吧'), tip('tip_up_level', '凑成搭档啦，礼物变好！')],
    ),
  ],
  foot: [reel],
  over: [figure('dragon_big', 'dragon_big')],
});
