// Builders for short animations: `clip('born', 0.4, [move('ring', 'scale', [0, 0.2, 'quadOut'], [0.3, 1])])`. Times are
// in seconds.

import type { Clip, ClipTrack } from '#engine/components/Clip';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { Opacity } from '#engine/components/Opacity';
import type { easings } from '#engine/easing';
import { type ComponentDraft, NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { type Frame, picture } from './picture';
import type { Spot } from './place';

type Key = readonly [time: number, value: number, easing?: keyof typeof easings];

const keys = (list: readonly Key[]) => list.map(([time, value, easing = 'linear']) => ({ time, value, easing }));

/**
 * Animates a property of a node. `path` leads from the node with the ClipPlayer to the animated node. "" is the node
 * with the ClipPlayer.
 */
export const move = (path: string, property: 'x' | 'y' | 'scale' | 'scaleX' | 'scaleY' | 'angle', ...list: Key[]) =>
  ({ ...(path && { path }), property, keys: keys(list) }) satisfies ClipTrack;

/** Animates the opacity of a node, which needs an Opacity component. */
export const fade = (path: string, ...list: Key[]) =>
  ({ ...(path && { path }), component: 'Opacity', property: 'opacity', keys: keys(list) }) satisfies ClipTrack;

export const clip = (name: string, duration: number, tracks: readonly ClipTrack[], loop = false): Clip => ({
  name,
  duration,
  tracks,
  ...(loop && { loop }),
});

/** A component that plays the clips. The first clip is the default. */
export const clipPlayer = (clips: readonly Clip[], onLoad = false): ComponentDraft =>
  part(ClipPlayer, { clips: clips as never, playOnLoad: onLoad });

/** A picture with opacity 0, which clips can make visible. */
export const faded = (name: string, shown: Frame, place: Parameters<typeof picture>[2], tint?: number): NodeDraft => {
  const made = picture(name, shown, place, tint === undefined ? {} : { tint });
  return new NodeDraft(made.data, [...made.parts, part(Opacity, { opacity: 0 })], made.children);
};

export interface SwarmOptions {
  readonly picture?: Frame;
  readonly count: number;
  /** Distance of the particles from the middle when the animation starts. */
  readonly from?: number;
  readonly to: number;
  readonly size?: number;
  readonly tints?: readonly number[];
  readonly at?: number;
  readonly time?: number;
  /** Distance that the particles fall until the end. */
  readonly fall?: number;
  readonly turn?: number;
}

/** Particles that move away from the middle in all directions: their nodes, and the tracks of their animation. */
export function swarm(name: string, options: SwarmOptions): { nodes: NodeDraft[]; tracks: ClipTrack[] } {
  const { count, from = 14, to, size = 1, tints = [0xffffff], at = 0, time = 0.45, fall = 0, turn = 0 } = options;
  const nodes: NodeDraft[] = [];
  const tracks: ClipTrack[] = [];
  for (let index = 0; index < count; index++) {
    const angle = ((index + 0.25) / count) * 2 * Math.PI;
    // Every second particle is smaller and moves less far, so that they don't form a regular ring.
    const share = index % 2 ? 0.72 : 1;
    const path = `${name}_${index + 1}`;
    const spot = (far: number): Spot => [Math.cos(angle) * far, Math.sin(angle) * far];
    const [startX, startY] = spot(from);
    const [endX, endY] = spot(to * share);
    const end = at + time * (0.85 + 0.15 * share);
    const full = size * (index % 2 ? 0.75 : 1);
    nodes.push(
      faded(path, options.picture ?? 'spark', { at: [startX, startY], scale: 0 }, tints[index % tints.length]),
    );
    tracks.push(
      move(path, 'x', [at, startX, 'cubicOut'], [end, endX]),
      move(path, 'y', [at, startY, 'cubicOut'], [end, endY - fall]),
      move(path, 'scale', [at, full * 0.4, 'quadOut'], [at + time * 0.3, full, 'quadIn'], [end, 0]),
      fade(path, [0, 0], [at, 0], [at + 0.01, 255], [end, 255], [end + 0.01, 0]),
      ...(turn ? [move(path, 'angle', [at, 0, 'quadOut'], [end, index % 2 ? turn : -turn])] : []),
    );
  }
  return { nodes, tracks };
}

const PAPER_COLORS = [0x7cc9ff, 0xffd95a, 0xff8f7c, 0xa6e668, 0xcaa6ff];

/** Paper confetti that bursts in all directions. Code must start the animation, unless `playOnLoad` is true. */
export function confetti(name: string, place: NodeProps = {}, { playOnLoad = false } = {}): NodeDraft {
  const far = swarm('far', {
    picture: 'paper',
    count: 16,
    from: 60,
    to: 560,
    fall: 90,
    turn: 260,
    tints: PAPER_COLORS,
    time: 1.3,
  });
  const near = swarm('near', {
    picture: 'paper',
    count: 12,
    from: 40,
    to: 400,
    fall: 160,
    turn: -320,
    tints: PAPER_COLORS.toReversed(),
    at: 0.08,
    time: 1.1,
  });
  return node(
    name,
    place,
    [clipPlayer([clip('burst', 1.5, [...far.tracks, ...near.tracks])], playOnLoad)],
    [...far.nodes, ...near.nodes],
  );
}
