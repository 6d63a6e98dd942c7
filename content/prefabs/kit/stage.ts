// Scenes that figures play on the whole screen: the story, its chapters, its short films.
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, type Draft, node, type Place, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { ScaleAnimation } from '#framework/widgets/ScaleAnimation';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { button } from './buttons';
import { lookUp } from './cells';

const size = [750, 1334] as const;

export interface ActorOptions extends Place {
  /** What plays until code asks for something else. */
  readonly plays?: string;
}

/** A figure that code directs. */
export const actor = (name: string, spine: string, { plays, ...place }: ActorOptions = {}): Draft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', spine), ...(plays && { defaultAnimation: plays }) }),
    part(SpineExtender),
  ]);

/** The one thing to tap, at the foot of the screen; the finger points at its "Label". */
export function cue(name: string, label: string): Draft {
  const made = button(name, label, { size: 'L', width: 320, labelName: 'Label' });
  return node(
    name,
    made.data,
    [
      ...made.parts,
      part(Widget, { horizontalCenter: 0, bottom: 150 }),
      part(ScaleAnimation, { factor: 1.05, duration: 0.6 }),
    ],
    made.children,
  );
}

/** The root "story" of a scene: the fitted picture, and what keeps its place on every screen. */
export function scene(played: Draft, fixed: readonly Draft[] = []): Draft {
  const all = [played, ...fixed];
  return node('story', { size }, [lookUp(all), part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })], all);
}

/** What is as high as the screen, or as wide where that is wide. */
export const fitted = (name: string, children: readonly Draft[]): Draft =>
  node(name, { size }, [part(FitScreen)], children);
