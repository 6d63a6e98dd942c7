/*
 * Starts the game twice on the same phone for each platform: the first start ends without an
 * answer to the consent question, and the second goes through the login. A recorder takes the
 * place of the analytics service before the second game opens. The calls made up to the first
 * sight of the consent or login button are copied, so that the test can check that there were
 * none, and that the later events come in their order.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { AnalyticsService } from '#platform/analytics/mainAnalytics';
import { GameEnvironment } from './GameEnvironment';
import { Phone } from './Phone';

interface SentEvent {
  readonly step?: unknown;
  /** Unix time in seconds. Only events that happened before the consent have it. */
  readonly event_time?: unknown;
}

const STEPS = [
  'agree_privacy',
  'load_config',
  'load_i18n',
  'user_login',
  'load_root_view',
  'preload_res',
  'enter_game',
];

/** Records what the game sends to its main analytics service. */
function recordAnalytics() {
  const calls: string[] = [];
  const starts: SentEvent[] = [];
  const firstStarts: SentEvent[] = [];
  const service: AnalyticsService = {
    start: () => void calls.push('start'),
    login: () => void calls.push('login'),
    setSuperProperty: (name) => void calls.push(name),
    track(name, event) {
      calls.push(name);
      if (name === 'game_enter') starts.push(event);
      if (name === 'novice_enter') firstStarts.push(event);
    },
  };
  return { calls, starts, firstStarts, service };
}

test.each(['apple', 'huawei', 'vivo', 'oppo', 'mpg233', 'none', 'DN'] as const)(
  '%s: sends nothing about the player before the consent, and then all events in their order',
  async (name) => {
    const folder = mkdtempSync(join(tmpdir(), 'consent-'));
    const environment = new GameEnvironment(folder);
    await environment.server.start();
    const phone = new Phone(name, environment);
    const { calls, starts, firstStarts, service } = recordAnalytics();
    const callsBefore: string[] = [];
    let consentTime = 0;
    try {
      // The player closes the game at the first start, without an answer.
      const unansweredGame = await phone.createGame();
      await unansweredGame.start();
      await unansweredGame.wait(3);
      unansweredGame.endAbruptly();
      const game = await phone.createGame();
      const { mainAnalytics } = await import('#platform/analytics/mainAnalytics');
      // The getter hands out the recorder whatever the game assigns. The empty setter is needed
      // because an assignment to a property with only a getter throws in a module.
      Object.defineProperty(mainAnalytics, 'service', { get: () => service, set: () => {} });
      const { findLoginButton } = await import('./loginScreen');
      await game.open(() => {
        const button = findLoginButton();
        // A consent time of 0 means that no such button was seen yet, so later calls change
        // neither the time nor the copied calls.
        if (!consentTime && button && /yes_btn|login_btn/.test(button.name)) {
          consentTime = environment.clock.now() / 1000;
          // Copied before the button is returned for the tap, so nothing that the answer triggers
          // can get into this list.
          callsBefore.push(
            ...calls,
            ...[...phone.calls.made].filter((call) => /rewardedvideo|IDFA|initWX/i.test(call)),
          );
        }
        return button;
      });
      await game.close();
    } finally {
      await environment.server.stop();
      rmSync(folder, { recursive: true });
    }
    expect(callsBefore).toEqual([]);
    expect(calls[0]).toBe('start');
    // Whole lists are compared, so a missing, repeated or swapped step fails for either event.
    for (const events of [starts, firstStarts]) expect(events.map(({ step }) => step)).toEqual(STEPS);
    // Events without a time are dropped here, because they were not held back until the consent.
    const times = starts.flatMap(({ event_time }) => (event_time ? Number(event_time) : []));
    // Without this check, the loop below would also pass if no event had a time.
    expect(times.length).toBeGreaterThan(0);
    for (const time of times) expect(time).toBeLessThanOrEqual(consentTime);
  },
);
