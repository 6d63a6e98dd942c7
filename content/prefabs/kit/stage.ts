// Parts of scenes with animated characters, such as the opening story.
import { atlasFrame } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { ScaleAnimation } from '#framework/widgets/ScaleAnimation';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { button, press } from './buttons';
import { lookUp } from './cells';
import { sprite } from './picture';
import type { Spot } from './place';

const size = [750, 1334] as const;

export interface ActorOptions extends NodeProps {
  /** Name of the animation that plays until code starts another one. */
  readonly plays?: string;
}

/** A skeletal animation, such as a character. */
export const actor = (name: string, spine: string, { plays, ...place }: ActorOptions = {}): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', spine), ...(plays && { defaultAnimation: plays }) }),
    part(SpineExtender),
  ]);

/** A magnifier button that invites the player to look closer. */
export const magnifier = (name: string, at?: Spot, place: NodeProps = {}): NodeDraft =>
  node(
    name,
    { ...place, ...(at && { at }), size: [112, 112], touch: [150, 150] },
    [sprite('disc', { size: [112, 112] }), press(), part(ScaleAnimation, { factor: 1.12, duration: 0.5 })],
    [
      node('glass', { size: [84, 84] }, [
        part(Sprite, {
          spriteFrame: asset('spriteFrame', atlasFrame('gameassets/roomshared-2/textures/signs', 'pic_magnifier')),
        }),
      ]),
    ],
  );

/** The button that continues a scene, at the lower edge of the screen. */
export function cue(name: string, label: string): NodeDraft {
  const made = button(name, label, { size: 'L', width: 320, labelName: 'Label' });
  return node(
    name,
    made.data,
    [
      ...made.parts,
      part(Widget, { horizontalCenter: 0, bottom: 96 }),
      part(ScaleAnimation, { factor: 1.05, duration: 0.6 }),
    ],
    made.children,
  );
}

/** The root node of a scene, as large as the screen. The nodes in `fixed` are drawn in front of `played`. */
export function scene(played: NodeDraft, fixed: readonly NodeDraft[] = []): NodeDraft {
  const all = [played, ...fixed];
  return node('story', { size }, [lookUp(all), part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })], all);
}

/** Scales its children to the height of the screen, or to its width on tablets. */
export const fitted = (name: string, children: readonly NodeDraft[]): NodeDraft =>
  node(name, { size }, [part(FitScreen)], children);
