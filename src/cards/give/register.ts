import { registerPopup } from '#activity/popups/Popup';
import { Entry } from '#framework/Entry';

/* Registers automatic windows for cards from friends: one for the link that opened the game, one for stored links. */

registerPopup('ReceiveCardsTask', {
  isUrgent: true,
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
