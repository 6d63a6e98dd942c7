// The store's page of special cards, and a window for each of them.
import { type NodeDraft, node } from '#engine/prefab/builder';
import { closeButton } from '../kit/buttons';
import { storeScreen } from '../kit/storeScreen';
import cards from '../remote/-views/store/cards/cards';
import { counters } from './store';

const made = storeScreen(
  'cards',
  {},
  [],
  [cards.store_buy_all_view, cards.store_buy_card_view, cards.weekly_pass_view, cards.store_buy_ad_view],
);
export const page = node('cards', made.data, made.parts, [...made.children, counters]);

const alone = (card: NodeDraft): NodeDraft => node('alone', {}, [], [card, closeButton({ at: [289, 457] })]);
export const vip = alone(cards.store_buy_card_view);
export const trial = alone(cards.store_buy_all_view);
export const adFree = alone(cards.store_buy_ad_view);
export const weekly = alone(cards.weekly_pass_view);
