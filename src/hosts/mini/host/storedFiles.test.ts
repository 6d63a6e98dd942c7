/*
 * Tests the store of downloaded files, and what the game does when the phone is full, against a
 * file system in memory. Tests choose the runtime's behaviour through `answer`, `full` and
 * `endless`. On a full phone the game first deletes its files and restarts, then asks the player
 * to exit, and at last continues without storing. `files` outlives each `StoredFiles`, so another
 * `open()` acts as the next start of the game.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, ports } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { watchStorage } from '#launcher/outOfStorage';
import { PlatformManager } from '#platform/PlatformManager';
import { WebPlatform } from '#platform/WebPlatform';
import type { Machine, RuntimeDownload } from './Machine';
import { StoredFiles } from './StoredFiles';

const URL = 'https://game.example/assets/remote_story_audio_1b00612345/a/b.mp3';
/**
 * The part after `assets/` becomes one flat file name, with "~" in place of "/". The text before
 * the first "~" is the bundle.
 */
const PATH = 'wxfile://usr/kept/remote_story_audio_1b00612345~a~b.mp3';

const prompts: (() => void)[] = [];
// Keeps the action of each prompt instead of showing it, so that a test presses the button by
// calling the action.
vi.mock('#net/prompt', () => ({
  showPrompt: (_text: string, _button: string, action: () => void) => void prompts.push(action),
}));

const files = new Map<string, { readonly data: Uint8Array; readonly used: number }>();
/**
 * What the next download reports: an object with `statusCode` goes to `success`, while an error
 * object or a plain text goes to `fail`.
 */
let answer: { readonly statusCode: number } | { readonly errMsg: string } | string;
let asked: string[];
let full = false;

const at = (path: string) => files.get(path) ?? expect.fail(`no such file: ${path}`);
const fileSystem: ReturnType<NonNullable<Machine['getFileSystemManager']>> = {
  readdirSync: (folder) => [...files.keys()].map((path) => path.slice(folder.length)),
  mkdirSync: () => {},
  saveFileSync(_, to) {
    if (full) throw new Error('saveFileSync:fail exceeded the maximum size of the file storage limit 200M');
    // The number of downloads so far serves as the time of use, so files saved later count as used
    // more recently.
    files.set(to, { data: Uint8Array.of(7), used: asked.length });
  },
  unlinkSync(path) {
    if (!files.delete(path)) throw new Error('no such file');
  },
  statSync: (path) => ({ lastAccessedTime: at(path).used }),
  readFile({ filePath, success, fail }) {
    const file = files.get(filePath);
    // Hands out a copy, so that a reader cannot change the stored bytes.
    if (file) success({ data: file.data.slice().buffer });
    else fail({ errMsg: 'no such file' });
  },
};

/** With `endless`, downloads never end. */
function open(endless?: RuntimeDownload): StoredFiles {
  const machine: Partial<Machine> = {
    env: { USER_DATA_PATH: 'wxfile://usr' },
    getFileSystemManager: () => fileSystem,
    downloadFile({ url, success, fail }) {
      asked.push(url);
      // Neither `success` nor `fail` is called here, so only the caller can end this download.
      if (endless) return endless;
      if (typeof answer === 'object' && 'statusCode' in answer)
        success({ ...answer, tempFilePath: 'http://tmp/b.mp3' });
      else fail(answer);
      return undefined;
    },
  };
  return new StoredFiles(machine as Machine);
}

beforeEach(() => {
  files.clear();
  [answer, asked, full] = [{ statusCode: 200 }, [], false];
});

describe('a file of the game', () => {
  // Two simultaneous calls share one download. The second `StoredFiles` then finds the file in the
  // folder, so `asked` still holds a single address.
  it('is downloaded once, and still stored at the next start', async () => {
    const kept = open();
    expect(await Promise.all([kept.loadFile(URL), kept.loadFile(URL)])).toEqual([PATH, PATH]);
    const later = open();
    expect([await later.loadFile(URL), await later.read(PATH), asked]).toEqual([PATH, Uint8Array.of(7), [URL]]);
    expect(later.files()).toEqual([{ path: PATH, bundle: 'remote_story_audio_1b00612345' }]);
  });

  it.each([
    ['the phone has deleted it', () => files.clear()],
    ['it is damaged', (kept: StoredFiles) => kept.discard(URL)],
  ])('is downloaded again when %s', async (_, lose) => {
    const kept = open();
    await kept.loadFile(URL);
    lose(kept);
    // The calls run from left to right: `read` finds nothing, then `loadFile` downloads the file a
    // second time.
    expect([await kept.read(PATH), await kept.loadFile(URL), asked.length]).toEqual([undefined, PATH, 2]);
  });

  it.each([
    ['is missing there', { statusCode: 404 }],
    ['breaks off', { errMsg: 'downloadFile:fail timeout' }],
  ])('is not stored when its download %s', async (_, reply) => {
    answer = reply;
    expect([await open().loadFile(URL), files.size]).toEqual([undefined, 0]);
  });

  // The runtime may pass an object or a plain text and words the error differently, but each form
  // must lead to one call of `onFull`.
  it.each([
    ['an object', { errMsg: 'downloadFile:fail the storage is full' }],
    ['a text', 'the storage is full'],
    ['an object of Douyin', { errMsg: 'downloadFile:fail user dir saved file size limit exceeded' }],
  ])('reports a full storage if the runtime passes the error as %s', async (_, error) => {
    answer = error;
    const kept = open();
    kept.onFull = vi.fn();
    await kept.loadFile(URL);
    expect(kept.onFull).toHaveBeenCalledOnce();
  });

  // News arrives every second for 60 seconds, so the download goes on. After 10 more seconds
  // without news it is aborted once, and `loadFile` returns undefined instead of waiting forever.
  it('stops a download without progress, but not a slow one', async () => {
    vi.useFakeTimers();
    let hear: (news: unknown) => void = () => {};
    let kept: string | undefined = 'on its way';
    const abort = vi.fn();
    void open({ abort, onProgressUpdate: (heard) => (hear = heard) })
      .loadFile(URL)
      .then((path) => (kept = path));
    for (let second = 0; second < 60; second++) {
      hear({ progress: second });
      await vi.advanceTimersByTimeAsync(1000);
    }
    expect([kept, abort.mock.calls.length]).toEqual(['on its way', 0]);
    await vi.advanceTimersByTimeAsync(10_000);
    expect([kept, abort.mock.calls.length]).toEqual([undefined, 1]);
  });

  // The download itself succeeds and only saving throws. The file can therefore still be used for
  // now, but `onFull` must report the problem.
  it('is used from its temporary path when the storage is full', async () => {
    const kept = open();
    kept.onFull = vi.fn();
    full = true;
    expect([await kept.loadFile(URL), files.size]).toEqual(['http://tmp/b.mp3', 0]);
    expect(kept.onFull).toHaveBeenCalledTimes(1);
  });
});

describe('a full phone', () => {
  const [restartGame, exitGame] = [vi.fn(), vi.fn()];
  let downloads: StoredFiles;
  let stage: Stage;

  // Runs after the outer `beforeEach`, so it begins with an empty folder and ends with one stored
  // file. `watchStorage` is not given the downloads, so they are connected to the ports before it
  // is called.
  beforeEach(async () => {
    stage = new Stage();
    // The server's time is not known yet.
    TickManager.syncTimestamp(0);
    prompts.length = 0;
    vi.clearAllMocks();
    downloads = open();
    connectPorts({ downloads, runtime: { ...ports.runtime, isMiniGame: true } });
    PlatformManager.instance.platform = Object.assign(new WebPlatform(), { restartGame, exitGame });
    watchStorage(() => false);
    await downloads.loadFile(URL);
  });

  // A restart is allowed only if its time can be stored and none was made today. Otherwise a phone
  // that stays full could restart the game again and again.
  it.each([
    ['it has already restarted the game today', () => PrefUtils.setInt('storage_out_tag', ports.clock.now())],
    ['the phone does not store the time of the restart', () => Object.assign(ports.store, { hasStored: () => false })],
  ])('asks the player to free storage when %s', (_when, prepare) => {
    prepare();
    downloads.onFull?.();
    // The file stays until the player presses the button. Only then is it deleted and the game
    // closed.
    expect([prompts.length, files.size]).toEqual([1, 1]);
    prompts[0]?.();
    expect([exitGame.mock.calls.length, restartGame.mock.calls.length, files.size]).toEqual([1, 0, 0]);
  });

  // This file appears without a download, so it can only be found by listing the folder again
  // after this point.
  it('also deletes the files that lie in another folder since the login', async () => {
    files.clear();
    const old = { data: Uint8Array.of(7), used: 0 };
    files.set('wxfile://usr/kept/gameassets_old_00000000aa~a.webp', old);
    downloads.onFull?.();
    expect([restartGame.mock.calls.length, files.size]).toEqual([1, 0]);
  });

  // Neither a restart nor a prompt may come when it cannot help, as the player would never get
  // into the game.
  it.each([
    ['nothing can be deleted', () => files.clear()],
    [
      'a restart and an exit have not helped',
      async () => {
        // The first call deletes the files and restarts the game, and the second does nothing.
        // Opening the folder again then acts as the start after that restart.
        for (let start = 0; start < 2; start++) downloads.onFull?.();
        downloads = open();
        connectPorts({ downloads });
        watchStorage(() => false);
        await downloads.loadFile(URL);
        downloads.onFull?.();
        // Takes the prompt off the list and presses its button, so the exit is used up too and the
        // list is empty for the check.
        prompts.pop()?.();
        await downloads.loadFile(URL);
        vi.clearAllMocks();
      },
    ],
  ])('continues without stored files if %s', async (_why, prepare) => {
    await prepare();
    downloads.onFull?.();
    expect([prompts.length, restartGame.mock.calls.length, exitGame.mock.calls.length]).toEqual([0, 0, 0]);
    full = true;
    // Another file name is needed, because the file at `URL` is already stored and would be
    // returned from there.
    expect(await downloads.loadFile(URL.replace('b.mp3', 'c.mp3'))).toBe('http://tmp/b.mp3');
  });

  // Stored times that lie in the future must not block anything until the clock has caught up with
  // them, which would take 365 days here.
  it('deletes old files although the clock was a year ahead when it last did so', () => {
    const inAYear = ports.clock.now() + 365 * 86_400_000;
    for (const key of ['storage_out_tag', 'storage_out_exit']) PrefUtils.setInt(key, inAYear);
    const file = { data: Uint8Array.of(7), used: 0 };
    for (let number = 0; number < 300; number++) files.set(`wxfile://usr/kept/old_00000000aa~${number}.webp`, file);
    downloads.openFolder();
    watchStorage(() => false);
    stage.host.clock.forward(30_000);
    // Together with the file from `beforeEach` there are 301 files, so at least two must have been
    // deleted.
    expect(files.size).toBeLessThan(300);
    // Sets the future time again, so that the check of the restart does not depend on what the
    // deletion has stored.
    PrefUtils.setInt('storage_out_tag', inAYear);
    downloads.onFull?.();
    expect([restartGame.mock.calls.length, files.size]).toEqual([1, 0]);
  });

  it('restarts the game once, without any downloads', () => {
    downloads.onFull?.();
    downloads.onFull?.();
    expect([restartGame.mock.calls.length, files.size]).toEqual([1, 0]);
    // The stored time is what prevents another restart on the same day, even after the game has
    // been loaded anew.
    expect(PrefUtils.getInt('storage_out_tag')).toBe(ports.clock.now());
  });
});
