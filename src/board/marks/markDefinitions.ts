import type { PlainEvent } from '#framework/EventPayloads';
import type { PlayedEvent } from '#framework/LiveEvent';
import { Logger } from '#framework/Logger';
import type { NewClass } from '#framework/registry';
import type { BaseItem } from '../items/BaseItem';
import type { MarkEffects } from '../view/effects/MarkEffects';
import type { MarkView } from '../view/marks/MarkView';
import type { BaseActivityPayload } from './BaseActivityPayload';
import type { MarkName } from './ItemPayload';

/** What a live event brings along with its marks on things. */
export interface MarkDefinition<Mark extends BaseActivityPayload = BaseActivityPayload> {
  /** Boards show the marks while one can play. */
  rules(): PlayedEvent | undefined;
  /** What shows in each cell. */
  readonly cell: {
    readonly view: NewClass<MarkView>;
    readonly template: string;
    /** Its nodes are called `<node>_<column>_<row>`, counted from 1. */
    readonly node: string;
  };
  /** What moves over the cells besides. */
  readonly effects?: NewClass<MarkEffects>;
  /** The thing shines by itself: a producer shows no marker of its own. */
  hidesProducerMarker?(item: BaseItem): boolean;
  /** What settles on the thing that a merge makes. */
  createForMerge?(mergedId: string, nextId: string, hasBubble: boolean): Mark | undefined;
  /** One has settled. What the player is told of it first ends when he has seen it. */
  onAdded?(mark: Mark): Promise<void> | undefined;
  /** Explains the first one that settles. */
  readonly guide?: string;
  /** Another one hangs on what the merge offers in a bubble. */
  createForBubble?(mark: Mark): Mark;
  /** Orders rather take things without one. */
  readonly isAvoidedByOrders?: boolean;
  /** A special one has had its time. */
  onExpired?(mark: Mark): void;
  /** Boards hear by this that the marks were taken away. */
  readonly changed?: PlainEvent;
}

const definitions = new Map<MarkName, MarkDefinition>();

/** An event brings its marks; without it they lie on their things, and nobody sees them. */
export function registerMark<Mark extends BaseActivityPayload>(name: MarkName, row: MarkDefinition<Mark>): void {
  definitions.set(name, row);
}

export const markDefinition = (name: MarkName): MarkDefinition | undefined => definitions.get(name);

/** An event that fails is logged, and keeps nobody from going on. */
export function callMark<Answer>(name: MarkName, question: (event: MarkDefinition) => Answer): Answer | undefined {
  const row = definitions.get(name);
  try {
    return row && question(row);
  } catch (error) {
    Logger.error(`The event of the mark "${name}" failed.`, error);
    return undefined;
  }
}

export const isAvoidedByOrders = ({ payload }: BaseItem): boolean =>
  payload.marksFromMerges.some(({ name }) => markDefinition(name)?.isAvoidedByOrders);

export const hasHiddenProducerMarker = (item: BaseItem): boolean =>
  [...definitions.keys()].some((name) => callMark(name, (event) => event.hidesProducerMarker?.(item)));
