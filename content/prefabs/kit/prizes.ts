// Parts of the windows that reward a player's place in a ranking or race, such as a chest and a ribbon with the place.
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { ribbon } from './panels';
import { picture } from './picture';
import { spread } from './place';
import { text, type } from './text';

const FULL_SCREEN = { size: [2400, 3200] } as const;

/** An invisible button that covers the screen. */
export const tapArea = (name: string, active = true): NodeDraft =>
  node(name, { ...FULL_SCREEN, active }, [part(Button), part(BlockInput)]);

export const prizeStage = (box: number): readonly NodeDraft[] => [
  picture('flash', 'glow', { at: [0, 60], size: [900, 900] }, { tint: 0xffe79a }),
  node('reward_spine', { at: [0, -70] }, [
    part(Skeleton, {
      data: asset('spine', `remote/-tabrank/main/spine/box${box}/PHBgiftBox`),
      defaultAnimation: 'idle',
    }),
  ]),
];

/**
 * A ribbon with a heading, and below it the player's place, such as "第 3 名" (third place). The number is a separate
 * text, which code sets.
 */
export const placeRibbon = (
  name: string,
  heading: string,
  labelName: string,
  place: string,
  active = true,
): NodeDraft =>
  node(
    name,
    { at: [0, 360], active },
    [],
    [
      ribbon('heading', heading, { width: 460 }),
      text('before', '第', { ...type.heading, color: color.white, on: 'coral', at: [-70, -96] }),
      text(labelName, place, { ...type.number, size: 76, color: color.white, on: 'gold', at: [0, -92] }),
      text('behind', '名', { ...type.heading, color: color.white, on: 'coral', at: [70, -96] }),
    ],
  );

export const slots = (
  name: (index: number) => string,
  make: (name: string, x: number) => NodeDraft,
): readonly NodeDraft[] => spread(3, 162, 24).map((x, i) => make(name(i + 1), x));
