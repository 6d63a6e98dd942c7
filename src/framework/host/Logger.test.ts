/*
 * Checks what `Logger` passes to `ports.log` and what `PrefUtils` reads back after storing, using
 * the default ports in memory. A replaced `log` port collects each call in `lines` as channel,
 * line and further values. Ports, log level, redactor and the preference cache are shared static
 * state, so they are set anew before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { Logger, LoggerLevel } from './Logger';
import { PrefUtils } from './PrefUtils';
import { connectPorts, ports, resetPorts } from './ports';
import { redactorFor } from './redaction';

let lines: unknown[][];

beforeEach(() => {
  lines = [];
  resetPorts();
  PrefUtils.clearAll();
  // Must follow `resetPorts`, which would put the console back as the log.
  connectPorts({ log: (...words) => lines.push(words) });
  Logger.setLogLevel(LoggerLevel.DEBUG);
  Logger.redactor = (word) => word;
});

test('writes only lines of the log level and above', () => {
  Logger.setLogLevel(LoggerLevel.ONLINE);
  Logger.info('quiet');
  Logger.error('loud', 7);
  expect(lines).toEqual([['error', expect.stringMatching(/^\[ERROR]\[.+] loud$/), 7]]);
});

test('removes secrets from URLs, objects, JSON texts, maps and errors', () => {
  const SECRET = 'abc-123.x';
  Logger.redactor = redactorFor(['token', 'password', 'NcLogin.data']);
  const account = { uid: 5, token: SECRET, friends: [{ Password: SECRET }] };
  // An object that contains itself, to show that the redactor does not recurse forever.
  const circle: Record<string, unknown> = { token: SECRET };
  circle.self = circle;
  Logger.info(`GET /join?uid=5&token=${SECRET}&os=web`);
  Logger.info('login', account, JSON.stringify(account), circle, new Map([['token', SECRET]]));
  Logger.info('failed', new Error(`{"token": "${SECRET}"}`));
  Logger.info('messages', { $typeName: 'NcLogin', data: SECRET }, { $typeName: 'NcSave', data: 7 });
  // `JSON.stringify` omits the message and stack of an error, so they are joined as text here.
  const written = lines.flat().map((word) => (word instanceof Error ? `${word.message}${word.stack}` : word));
  expect(written.map((word) => (typeof word === 'string' ? word : inspect(word))).join('\n')).not.toContain(SECRET);
  expect(lines[0]?.[1]).toContain('uid=5&token=***&os=web');
  expect(lines[1]?.[2]).toEqual({ uid: 5, token: '***', friends: [{ Password: '***' }] });
  // `data` is secret only in "NcLogin", so the 7 in "NcSave" stays.
  expect(lines[3]?.[3]).toEqual({ $typeName: 'NcSave', data: 7 });
  expect(account.token).toBe(SECRET);
});

/** Returns a value as JSON. Replaces repeated objects by "seen", because JSON cannot contain circular references. */
function inspect(value: unknown): string {
  const seen = new Set<unknown>();
  return JSON.stringify(value, (_, each) => {
    if (seen.has(each)) return 'seen';
    if (typeof each === 'object') seen.add(each);
    return each;
  });
}

test('returns stored settings as numbers, texts and booleans', () => {
  PrefUtils.setBool('music', true);
  expect(PrefUtils.getInt('music')).toBe(1);
  PrefUtils.setInt('level', 7.9);
  expect(PrefUtils.getInt('level')).toBe(7);
  // NaN is stored as "0", so the fallback 3 is not used.
  PrefUtils.setInt('level', Number.NaN);
  expect(PrefUtils.getInt('level', 3)).toBe(0);
  // An empty text counts as missing, so the fallback is returned.
  PrefUtils.setString('name', '');
  expect(PrefUtils.getString('name', 'Anna')).toBe('Anna');
  expect(PrefUtils.getInt('never', 4)).toBe(4);
  expect(PrefUtils.getBool('never', true)).toBe(true);
  expect(ports.store.get('music')).toBe('1');
});
