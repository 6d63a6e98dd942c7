import type { EnActivityType } from '#schema/pb';

/** What a live event with a board of its own says of the large button on the main screen. */
export interface CenterEvent {
  isVisible(): boolean;
  /** Leads into the event, or tells why not. */
  onClick(): void;
}

const events = new Map<EnActivityType, CenterEvent>();

/** An event brings its row when it loads; `CENTER_EVENTS` knows who goes first. */
export const registerCenterEvent = (type: EnActivityType, event: CenterEvent): void => {
  events.set(type, event);
};

export const centerEventOf = (type: EnActivityType): CenterEvent | undefined => events.get(type);
