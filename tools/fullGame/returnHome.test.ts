import { expect, test } from 'vitest';
import { ButtonTour, type KnownWays } from './ButtonTour';
import type { ScreenState } from './readScreen';

const TAB_BAR = '/main/contentUIContainer/tab_view/safe_area/tab_bar';
const RANKS_PAGE = '/main/rootUIContainer/tab_rank_view/tip';
const BACK_BUTTON = '/main/contentUIContainer/cup_tab_view/safe_area/tab_bar/back';
const ROOM_BUTTON = '/main/contentUIContainer/main_view/drawer_btn';
const EVENT_PAGE = '/main/contentUIContainer/candy_view';
/** Seconds after each tap in which only the tabs can be touched, as during a transition. */
const TRANSITION_SECONDS = 2;

/** For each place, the paths of its buttons, and the place to which each button leads. */
const BUTTON_TARGETS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  home: { [ROOM_BUTTON]: 'home', [`${TAB_BAR}/item_cup`]: 'cup', [`${TAB_BAR}/item_room`]: 'home' },
  ranks: { [RANKS_PAGE]: 'ranks', [`${TAB_BAR}/item_cup`]: 'cup', [`${TAB_BAR}/item_room`]: 'home' },
  // The back button of the cup leads to the page from which the player has opened the cup.
  cup: { [ROOM_BUTTON]: 'cup', [BACK_BUTTON]: 'ranks' },
  game: { [`${EVENT_PAGE}/go_btn`]: 'game', [`${EVENT_PAGE}/close_btn`]: 'home' },
};

test.each([
  { name: 'from a page whose tabs are visible while it opens', start: 'ranks' },
  { name: 'from a room whose button leads to another page than yesterday', start: 'cup' },
  { name: 'out of an event whose button always leads on', start: 'game' },
])('finds the way back to the room $name', async ({ start }) => {
  let [place, coveredSeconds] = [start, 0];
  const buttons = () =>
    Object.keys(BUTTON_TARGETS[place] ?? {})
      .filter((path) => coveredSeconds <= 0 || path.includes('tab_bar'))
      .map((path, x) => ({ path, name: path.split('/').at(-1) ?? '', x, y: 0, hasRedDot: false }));
  const controls = {
    readScreen: async () => ({ guide: undefined }) as ScreenState,
    tap: async ({ x }: { readonly x: number }) => {
      const next = BUTTON_TARGETS[place]?.[buttons()[x]?.path ?? ''];
      if (!next) return;
      place = next;
      coveredSeconds = TRANSITION_SECONDS;
    },
    wait: async (seconds: number) => {
      coveredSeconds -= seconds;
    },
  };
  const oldWays: KnownWays = new Map([
    ['tab_rank_view beside home', new Map([[`${TAB_BAR}/item_cup`, "the cup's room"]])],
    ["the cup's room", new Map([[BACK_BUTTON, 'home']])],
  ]);
  const tour = new ButtonTour(controls, buttons, { act: async () => {} }, oldWays);
  await tour.returnHome();
  expect(place).toBe('home');
  expect(tour.faults.filter((fault) => /^No/.test(fault))).toEqual([]);
});
