import { Albums } from '#server/cards/Albums';
import { drawCard } from '#server/cards/draw';
import { GameTables } from '#server/GameTables';
import type { SaveChange } from '#server/save/SaveChange';
import { openEvents } from '../openEvents';

/**
 * Adds the cards of `count` boxes to the albums. Every other box is from the season. The random numbers are always the
 * same.
 */
export function fillAlbums(change: SaveChange, count: number, hasSeasonTutorial: boolean): void {
  const tables = new GameTables();
  const albums = new Albums(change, tables);
  const season = openEvents('28')?.[0]?.activityParam ?? '';
  const [main, seasonal] = ['', season].map((id) => tables.rows('cardBoxs').find(({ seasonId }) => seasonId === id));
  let state = 7919;
  const random = () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647;
  };
  for (let i = 0; i < count; i++) {
    const [cards, box] = i % 2 ? [albums.openMainCards(), main] : [albums.seasonCards(season), seasonal];
    const card = drawCard(cards, box?.dropProb ?? [], random(), random());
    if (card) albums.add(card);
  }
  Object.assign(albums.data, { matchId: season, hadGuide: hasSeasonTutorial, cardCollect: hasSeasonTutorial ? 1 : 0 });
}
