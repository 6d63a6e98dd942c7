/*
 * Saves and loads a small record built on `savedRecord` to check which values survive. `Race`
 * supplies the defaults, and its `win` changes a list in place as well as a number, so a shared
 * list or a lost value shows up.
 */
import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { BinaryWriter, WireType } from '@bufbuild/protobuf/wire';
import { expect, it } from 'vitest';
import { UserSpaceTravelDataSchema as Schema } from '#schema/pb';
import { savedRecord } from './savedRecord';

class Race extends savedRecord(Schema, {
  activityId: '',
  status: 0,
  currentStage: 'first',
  currentScore: 0,
  rank: 0,
  rankGift: false,
  stageGift: 0,
  biStage: 1,
  autoPop: false,
  rankList: [7],
}) {
  win(): void {
    this.rankList.push(1);
    this.biStage += 1;
  }
}

const stored = (race: Race) => fromBinary(Schema, toBinary(Schema, race.serialization()));

it('loads a record as it was saved, including zeros, and shares no lists with other records', () => {
  const race = new Race();
  race.win();
  race.biStage = 0;
  const saved = race.serialization();
  // Changes the list of `race` after it was saved. If `saved` shared that list, the loaded one
  // would be [7, 1, 1].
  race.win();
  const { rankList, biStage, currentStage } = new Race().deserialization(saved);
  expect({ rankList, biStage, currentStage }).toEqual({ rankList: [7, 1], biStage: 0, currentStage: 'first' });
  expect(new Race().deserialization(create(Schema, { status: 2 }))).toMatchObject({ status: 2, rankList: [7] });
});

it('keeps unknown fields until the next event run', () => {
  const later = new BinaryWriter().tag(99, WireType.LengthDelimited).string('later').finish();
  const race = new Race().deserialization(fromBinary(Schema, later));
  race.win();
  // The bytes contain no `biStage`, so loading keeps the default 1 and `win` raises it to 2.
  expect(stored(race)).toMatchObject({ $unknown: [{ no: 99 }], biStage: 2 });
  race.startAfresh({ activityId: '8', biStage: 3 });
  expect(stored(race).$unknown).toBeUndefined();
  expect(race).toMatchObject({ activityId: '8', biStage: 3, rankList: [7] });
});
