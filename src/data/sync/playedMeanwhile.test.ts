/*
 * Checks that `withPlaySince` combines a save changed by the server with what the player has done
 * since the upload. One scenario covers amounts, which are added up, and plain fields, where a
 * change by the server wins.
 */
import { expect, it } from 'vitest';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { encodeParts } from '../models/saveBytes';
import { partsOf } from '../models/saveParts';
import { withPlaySince } from './playedMeanwhile';

/**
 * The uploaded and the current save are passed as encoded parts, but the server save as a message.
 */
const bytesOf = (save: pb.UserData) => encodeParts(partsOf(save));

it('adds the changes of server and player to amounts, and keeps all other changes of both', () => {
  const save = (diamonds: number, toys: number, matchId: string, hadGuide: boolean) =>
    make(pb.UserDataSchema, {
      resourceData: { resMap: [{ type: 2, value: diamonds }] },
      propertyData: { unclaimedDatas: [{ itemId: '10001', count: toys }] },
      cardData: { matchId, hadGuide },
    });
  // The server has taken 20 of 100 diamonds for two toys. Meanwhile the player has won 7 diamonds and used one toy.
  const merged = withPlaySince(
    save(80, 3, 'new', false),
    bytesOf(save(100, 1, 'old', false)),
    bytesOf(save(107, 0, 'old', true)),
  );
  // 80 + 107 - 100 = 87.
  expect(merged.resourceData?.resMap).toMatchObject([{ type: 2, value: 87 }]);
  // 3 + 0 - 1 = 2.
  expect(merged.propertyData?.unclaimedDatas).toMatchObject([{ itemId: '10001', count: 2 }]);
  // Only the server has changed `matchId`, and only the player `hadGuide`, so both changes remain.
  expect(merged.cardData).toMatchObject({ matchId: 'new', hadGuide: true });
});
