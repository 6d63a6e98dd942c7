/*
 * Checks `withPlaySince` with three states of one save: the server's answer, what was sent, and
 * what the player has now.
 */
import { expect, it } from 'vitest';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { withPlaySince } from './playedMeanwhile';
import { encodeParts } from './saveBytes';
import { partsOf } from './saveParts';

/**
 * The answer is passed as a message, but the sent and the live save as encoded parts.
 */
const bytesOf = (save: pb.UserData) => encodeParts(partsOf(save));

it('adds up what server and player have done to the amounts of live events, and keeps the rest of both', () => {
  const save = (banger: number, snakes: number, score: number, stage: string) =>
    make(pb.UserDataSchema, {
      yearsEveData: { banger, zodiacs: [{ id: 'snake', count: snakes }] },
      spaceTravelData: { currentScore: score, currentStage: stage },
      activityData: { bankData: { value: banger }, jigsawData: { activityId: stage } },
    });
  // The server has taken 20 of 100, while the player has won 7.
  const merged = withPlaySince(save(80, 3, 4, 'a'), bytesOf(save(100, 1, 4, 'a')), bytesOf(save(107, 2, 9, 'b')));
  expect(merged.yearsEveData).toMatchObject({ banger: 87, zodiacs: [{ id: 'snake', count: 4 }] });
  // The server left score 4 and stage 'a' as they were sent, so the player's 9 and 'b' stay.
  expect(merged.spaceTravelData).toMatchObject({ currentScore: 9, currentStage: 'b' });
  expect(merged.activityData).toMatchObject({ bankData: { value: 87 }, jigsawData: { activityId: 'b' } });
});
