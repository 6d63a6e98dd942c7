import { Albums } from '#server/cards/Albums';
import { drawCard } from '#server/cards/draw';
import { GameTables } from '#server/GameTables';
import type { SaveChange } from '#server/save/SaveChange';
import { openEvents } from '../openEvents';

/** Fills the albums as so many boxes would have, half of them of the season that `--event 28` opens; always alike. */
export function openBoxes(change: SaveChange, count: number, knowsSeason: boolean): void {
  const tables = new GameTables();
  const albums = new Albums(change, tables);
  const season = openEvents('28')?.[0]?.activityParam ?? '';
  const [main, seasonal] = ['', season].map((id) => tables.rows('cardBoxs').find(({ seasonId }) => seasonId === id));
  let dice = 7919;
  const roll = () => {
    dice = (dice * 16807) % 2147483647;
    return dice / 2147483647;
  };
  for (let i = 0; i < count; i++) {
    const [cards, box] = i % 2 ? [albums.openMainCards(), main] : [albums.seasonCards(season), seasonal];
    const card = drawCard(cards, box?.dropProb ?? [], roll(), roll());
    if (card) albums.add(card);
  }
  Object.assign(albums.data, { matchId: season, hadGuide: knowsSeason, cardCollect: knowsSeason ? 1 : 0 });
}
