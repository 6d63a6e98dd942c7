import { expect, test } from 'vitest';
import { Tour, type Ways } from './ButtonTour';
import type { Sight } from './readScreen';

const TABS = '/main/contentUIContainer/tab_view/safe_area/tab_bar';
const RANKS = '/main/rootUIContainer/tab_rank_view/tip';
const BACK = '/main/contentUIContainer/cup_tab_view/safe_area/tab_bar/back';
const ROOM = '/main/contentUIContainer/main_view/drawer_btn';
const GAME = '/main/contentUIContainer/candy_view';
/** After each button a curtain covers all but the tabs for so many seconds. */
const CURTAIN = 2;

/** What can be tapped in each place, and where that leads. */
const HOUSE: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  home: { [ROOM]: 'home', [`${TABS}/item_cup`]: 'cup', [`${TABS}/item_room`]: 'home' },
  ranks: { [RANKS]: 'ranks', [`${TABS}/item_cup`]: 'cup', [`${TABS}/item_room`]: 'home' },
  // Whoever leaves the cup finds the page from which he went there.
  cup: { [ROOM]: 'cup', [BACK]: 'ranks' },
  game: { [`${GAME}/go_btn`]: 'game', [`${GAME}/close_btn`]: 'home' },
};

test.each([
  { name: 'from a page whose tabs stay while it comes', start: 'ranks' },
  { name: 'from a room that once led home, and leads elsewhere today', start: 'cup' },
  { name: 'out of a game in which he could go on for ever', start: 'game' },
])('somebody finds home $name', async ({ start }) => {
  let [place, covered] = [start, 0];
  const buttons = () =>
    Object.keys(HOUSE[place] ?? {})
      .filter((path) => covered <= 0 || path.includes('tab_bar'))
      .map((path, x) => ({ path, name: path.split('/').at(-1) ?? '', x, y: 0, glows: false }));
  const hands = {
    look: async () => ({ guide: undefined }) as Sight,
    tap: async ({ x }: { readonly x: number }) => {
      const next = HOUSE[place]?.[buttons()[x]?.path ?? ''];
      if (!next) return;
      place = next;
      covered = CURTAIN;
    },
    wait: async (seconds: number) => {
      covered -= seconds;
    },
  };
  const yesterday: Ways = new Map([
    ['tab_rank_view beside home', new Map([[`${TABS}/item_cup`, "the cup's room"]])],
    ["the cup's room", new Map([[BACK, 'home']])],
  ]);
  const tour = new Tour(hands, buttons, { act: async () => {} }, yesterday);
  await tour.comeHome();
  expect(place).toBe('home');
  expect(tour.faults.filter((fault) => /^No/.test(fault))).toEqual([]);
});
