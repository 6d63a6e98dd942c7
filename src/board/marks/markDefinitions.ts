import type { PlayedEvent } from '#framework/classes/LiveEvent';
import type { NewClass } from '#framework/classes/registry';
import type { PlainEvent } from '#framework/hooks/EventPayloads';
import { Logger } from '#framework/host/Logger';
import type { BaseItem } from '../items/BaseItem';
import type { MarkEffects } from '../view/effects/MarkEffects';
import type { MarkView } from '../view/marks/MarkView';
import type { BaseActivityPayload } from './BaseActivityPayload';
import type { MarkName } from './ItemPayload';

/** What a live event registers for its marks on items: rules, views and effects. */
export interface MarkDefinition<Mark extends BaseActivityPayload = BaseActivityPayload> {
  /** The event's rules; undefined while the event is not loaded. The marks are visible while `isPlayable` is true. */
  rules(): PlayedEvent | undefined;
  /** The view that the event adds to each cell. */
  readonly cell: {
    readonly view: NewClass<MarkView>;
    readonly template: string;
    /** Prefix of the node names, which are `<node>_<column>_<row>`, both numbers from 1. */
    readonly node: string;
  };
  /** Additional animations of the event, above the cells. */
  readonly effects?: NewClass<MarkEffects>;
  /** True to hide the marker which shows that a producer can give items. */
  hidesProducerMarker?(item: BaseItem): boolean;
  /** Returns the mark for the new item of a merge; undefined if it gets none. */
  createForMerge?(mergedId: string, nextId: string, hasBubble: boolean): Mark | undefined;
  /**
   * Called after the animation of a merge that has added this mark. The mark itself is animated after the returned
   * promise has resolved.
   */
  onAdded?(mark: Mark): Promise<void> | undefined;
  /** Name of the trigger that starts the tutorial about the mark. */
  readonly guide?: string;
  /** Returns the mark for the item in the bubble, if a merge gives both a mark and a bubble. */
  createForBubble?(mark: Mark): Mark;
  /** True if orders prefer items without this mark. */
  readonly isAvoidedByOrders?: boolean;
  /** Called when the countdown of a special mark has ended. */
  onExpired?(mark: Mark): void;
  /** Sent through `EventManager` to tell the boards to update these marks. */
  readonly changeEvent?: PlainEvent;
}

const definitions = new Map<MarkName, MarkDefinition>();

/** Registers the marks of a live event. Without this call, the marks stay in the save but are not visible. */
export function registerMark<Mark extends BaseActivityPayload>(name: MarkName, row: MarkDefinition<Mark>): void {
  definitions.set(name, row);
}

export const markDefinition = (name: MarkName): MarkDefinition | undefined => definitions.get(name);

/**
 * Calls `question` with the definition of this mark, and returns the answer. Returns undefined if there is no
 * definition, or if `question` throws.
 */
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
