// A card in the build panel. It shows the stages of a piece of furniture, and the price of the next stage.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { priceButton } from '../../../kit/buttons';
import { card, cell } from '../../../kit/panels';
import { frame, icon, picture, sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { named } from '../../../kit/view';

const SIZE = [220, 314] as const;
const MAX_STARS = 5;
const at = within(...SIZE);
const STARS_POSITION = at(110, 202);

const stage = (name: string): NodeDraft => node(name, { size: [176, 128] }, [part(Sprite)]);
/** The pictures of the next stage ("build_2") and of the current one ("build_1"). */
const ground = cell('ground', { size: [192, 138], at: at(110, 82) }, [
  stage('build_2'),
  node(
    'build_arrow',
    { at: [-54, -38] },
    [],
    [
      picture('plate', 'round', { size: [70, 50] }, { tint: color.white }),
      picture('arrow', 'onward', { at: [44, 0], scale: 0.42 }),
    ],
  ),
  stage('build_1'),
]);
const title = text('build_name', '沙发', { ...type.name, size: 24, at: at(110, 169), width: 196 }, [part(i18nLabel)]);

const link = node('Bar', { anchor: [0, 0.5], size: [10, 10] }, [
  sprite('line', { size: [10, 10] }, { tint: color.gold3 }),
]);
const bar = node(
  'ProgressBar',
  { at: STARS_POSITION, size: [100, 10] },
  [
    sprite('line', { size: [100, 10] }, { tint: color.milk3 }),
    part(ProgressBar, { barSprite: componentOf(link, Sprite) }),
  ],
  [link],
);
const slots = node(
  'black_stars',
  { at: STARS_POSITION, size: [160, 40] },
  [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: -4 })],
  Array.from({ length: MAX_STARS }, (_, i) => picture(`slot_${i + 1}`, 'star-slot', { size: [34, 34] })),
);
const lit = node(
  'hightlight_stars',
  { at: [0, STARS_POSITION[1]] },
  [],
  Array.from({ length: MAX_STARS }, (_, i) => {
    const star = icon(`star_${i + 1}`, 64, { scale: 0.6, active: false }, 'res_0');
    return star;
  }),
);

const done: NodeDraft = picture('done', 'want-ok', { at: at(110, 261), size: [164, 64] }, {}, [
  picture('check', 'check', { size: [44, 44] }),
]);
const build = priceButton('enter_btn', '3', {
  size: 'S',
  width: 164,
  icon: 'res_0',
  iconName: 'starIcon',
  labelName: 'cost',
  at: at(110, 260),
});

const children = [ground, title, bar, slots, lit, build, done];
const paper = card('build_room_item', { size: SIZE }, children);

export default node(
  'build_room_item',
  { size: SIZE },
  [
    ...paper.parts,
    part(NodeHolder, { nodes: named(children) }),
    part(AssetHolder, { sprites: [frame('res_0'), frame('res_18')] }),
  ],
  children,
);
