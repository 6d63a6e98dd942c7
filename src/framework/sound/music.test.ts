/*
 * Checks which piece wins when several events run at once. The controllers are registered once for
 * all cases and look at `running` when they are asked, so a case only sets that list and the time
 * before it asks for the music.
 */
import { expect, it } from 'vitest';
import { BaseController } from '../classes/BaseController';
import { classByName, type NewClass, registerClass } from '../classes/registry';
import { Entry } from '../Entry';
import { AudioPath } from '../generated/AudioPath';
import { TickManager } from '../time/TickManager';
import { AudioManager } from './AudioManager';

const EVENTS = [
  'HalloweenController',
  'ChristmasController',
  'MidAutumnController',
  'ChapterActivityController',
] as const;
const [HALLOWEEN, CHRISTMAS, FESTIVAL, LOVER] = EVENTS;
/**
 * 17:00 UTC on 4 January is already the 5th from UTC+7 eastwards; either day lies within 1 to 9
 * January.
 */
const FIFTH_OF_JANUARY = Date.UTC(2026, 0, 4, 17) / 1000;
const IN_MARCH = Date.UTC(2026, 2, 5) / 1000;

/** Names of the active events. Contains "cup" while a cup is played. */
let running: readonly string[] = [];
const entry = new Entry();
for (const name of EVENTS) {
  const runs = () => running.includes(name);
  // One class serves all four events, as it has every member that `getCurBGM` asks of them.
  class Event extends BaseController {
    activity = { isOnline: runs };
    get isPlayable(): boolean {
      return runs();
    }
    inActivityRoom = runs;
  }
  registerClass(name)(Event);
  entry.addController(Event);
}

registerClass('CupController')(
  class extends BaseController {
    get music(): string | undefined {
      return running.includes('cup') ? 'cup' : undefined;
    }
  },
);
entry.addController(classByName('CupController') as NewClass<BaseController>);

// The same festival gives different music in January and in March, since its piece also depends on
// the date.
it.each([
  [['cup', HALLOWEEN], IN_MARCH, 'cup'],
  [[], FIFTH_OF_JANUARY, AudioPath.BGM],
  [[FESTIVAL], FIFTH_OF_JANUARY, AudioPath.CHRIS_BACKGROUND],
  [[FESTIVAL], IN_MARCH, AudioPath.BGM],
  [[CHRISTMAS, LOVER], IN_MARCH, AudioPath.CHRIS_BACKGROUND],
  [[LOVER], IN_MARCH, AudioPath.LOVER_BGM],
  [[HALLOWEEN, CHRISTMAS], IN_MARCH, AudioPath.HALLOWEEN_BGM],
])('plays the music of %j', (events, now, music) => {
  running = events;
  TickManager.syncTimestamp(now);
  expect(new AudioManager().getCurBGM()).toBe(music);
});
