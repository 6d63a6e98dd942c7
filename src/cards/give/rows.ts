/*
 * Registers two automatic popups: one handles opened card links, the other runs only while stored
 * gifts are due. Both finish with `true`, even if the controller is missing.
 */
import { registerPopup } from '#activity/popups/Popup';
import { Entry } from '#framework/Entry';

/* Where gifts of cards take part in the game. */

registerPopup('ReceiveCardsTask', {
  always: true,
  isDue: () => true,
  run: async () => {
    await Entry.getController('CardGiveController')?.onReceiveCards(false);
    return true;
  },
});

registerPopup('WaitingCardsTask', {
  isDue: () => Boolean(Entry.getController('CardGiveController')?.dueGifts.length),
  run: async () => {
    await Entry.getController('CardGiveController')?.openDueGifts();
    return true;
  },
});
