import { whipPlaces } from '#content/art/measures';
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/constants/style';
import { progressBar } from '../../../../../kit/bars';
import { button, press } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { countDot, tag } from '../../../../../kit/marks';
import { picture, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { actor } from '../../../../../kit/stage';
import { text, type } from '../../../../../kit/text';
import { replacedPicture, signArt, whipArt, yard } from '../../../../../kit/zodiac';

const at = within(750, 960);
const WHIP_PLACE = { at: at(375, 404), scale: 1.1 } as const;

const slots = whipPlaces.map(([x, y], i) =>
  replacedPicture(`banger_${i + 1}`, `fade_${i + 1}` as 'fade_1', { at: [x, y] }),
);

/** The string of firecrackers. Its origin is at the top, so that it can swing. */
const container = node(
  'container',
  { ...WHIP_PLACE, at: [WHIP_PLACE.at[0], WHIP_PLACE.at[1] + 288 * WHIP_PLACE.scale] },
  [],
  [
    node(
      'hung',
      { at: [0, -288] },
      [],
      [
        whipArt.picture('cord', 'cord', { at: [0, 0], size: [12, 540] }),
        whipArt.picture('tassel', 'tassel', { at: [0, -318] }),
        ...slots,
        replacedPicture('fu', 'fu_1', { at: [0, 288] }),
      ],
    ),
  ],
);

const stock = node(
  'banger_count_root',
  { at: [-236, 98], size: [188, 76] },
  [sprite('pill', { size: [188, 76] })],
  [
    whipArt.picture('banger', 'banger', { at: [-58, 4], scale: 0.8 }),
    text('count', '5', { ...type.number, size: 40, at: [24, 2], width: 92 }),
  ],
);

/** The button that opens the page with the collected zodiac signs. */
const temple = node(
  'zodiac_spine',
  { at: at(640, 700), size: [150, 160] },
  [press()],
  [
    picture('light', 'glow', { size: [230, 230] }),
    signArt.picture('sign', 'z2110005', { at: [0, 10] }),
    tag('told', '去祈愿', { at: [0, -66] }),
    countDot('reddot_bg', '3', { at: [56, 62], active: false }, 'reddot'),
  ],
);

/** The zodiac sign that the player has won. */
const drawn: NodeDraft = node(
  'zodiac_panel',
  { size: [1600, 2600], active: false },
  [part(BlockInput)],
  [
    node('dim', { size: [1600, 2600] }, [
      sprite('white', { size: [1600, 2600] }, { tint: color.dim }),
      part(Opacity, { opacity: dimOpacity.popup }),
    ]),
    node('zodiac_touch', { size: [1600, 2600], active: false }, [press()]),
    node('zodiac_end_point', { at: [0, 90] }),
    node(
      'zodiac_instance',
      {},
      [],
      [
        picture('shine', 'glow', { size: [420, 420] }, { tint: color.gold3, additive: true }),
        replacedPicture('zodiac_icon', 'z2110001'),
      ],
    ),
    button('receive', '收下', { size: 'L', width: 360, at: [0, -330], active: false }),
  ],
);

const LANTERNS = [
  [96, 150, 1],
  [654, 150, 1],
  [196, 60, 0.7],
  [554, 60, 0.7],
] as const;
/** The cord of a lantern. It reaches beyond the upper edge of the screen. */
const cord = (name: string) =>
  node(name, { at: [0, 86], size: [5, 900], anchor: [0.5, 0] }, [
    sprite('white', { size: [5, 900] }, { tint: 0xffd257 }),
  ]);

export default eventPage('banger_whip_view', {
  title: '点爆竹，请生肖',
  ground: whipArt.sprite('night', { size: [1600, 2400] }),
  cloth: false,
  behind: yard(),
  assets: { atlas: [whipArt.atlas, signArt.atlas] },
  body: [
    picture('shine', 'glow', { at: WHIP_PLACE.at, size: [1000, 1000] }, { tint: color.gold3 }),
    ...LANTERNS.map(([x, y, scale], i) =>
      node(
        `lantern${i + 1}`,
        { at: at(x, y), scale },
        [],
        [cord(`cord${i + 1}`), whipArt.picture(`light${i + 1}`, 'lantern')],
      ),
    ),
    whipArt.picture('cloud', 'cloud', { at: at(110, 800) }),
    actor('rabbit', 'gameassets/tasknpcspine-4/NPC1', { plays: 'NormalIdle1', at: at(110, 790) }),
    container,
    node('whip_anim_spine', { ...WHIP_PLACE, active: false }, [
      part(Skeleton, { data: asset('spine', 'remote/-activity/-yearseve/bangerwhip/spine/whip') }),
    ]),
    node('banger_whip_root', { at: at(375, 402), size: [300, 770] }),
    node('screen_touch', { at: at(375, 420), size: [420, 800] }, [press()]),
    temple,
    text('hint', '点鞭串，挂上爆竹', { ...type.name, on: 'coral', at: at(375, 868) }),
    progressBar('progress_bar', { width: 460, height: 40, label: '0/16', at: at(375, 920) }),
  ],
  foot: [stock, button('go_collect', '去合成', { size: 'L', width: 360, at: [100, 98] })],
  over: [replacedPicture('banger_born_point', '1', { active: false }), drawn],
});
