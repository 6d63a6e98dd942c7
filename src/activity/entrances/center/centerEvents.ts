import type { EnActivityType } from '#schema/pb';

/** What an event defines for the large button on the main screen. */
export interface CenterEvent {
  isVisible(): boolean;
  onClick(): void;
}

const events = new Map<EnActivityType, CenterEvent>();

/** Registers an event for the large button. `CENTER_EVENTS` defines the priority. */
export const registerCenterEvent = (type: EnActivityType, event: CenterEvent): void => {
  events.set(type, event);
};

export const centerEventOf = (type: EnActivityType): CenterEvent | undefined => events.get(type);
