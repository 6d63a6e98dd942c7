/*
 * Checks which texts survive when the browser dies before `localStorage` has fully reached the
 * disk. The tests change texts through pages, take a snapshot with `writeToDisk` and return to it
 * with `killBrowser`, while the copies in IndexedDB stay as they are. A page opened afterwards
 * compares the time of a copy with the mark in `localStorage` to decide which of the two is newer.
 * The tests share the snapshot, so it is emptied before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StoredTexts } from '../StoredTexts';
import { PageStorage } from './PageStorage';
import { TextCopies } from './TextCopies';
import { fillDisk } from './testing/fillDisk';

const warn = vi.fn();
let storedOnDisk: Record<string, string> = {};

/** Opens a page of the game. Opening the copies also waits for all copies that earlier pages have written. */
const openPage = async (): Promise<StoredTexts> =>
  new StoredTexts(new PageStorage('mine.', await TextCopies.open()), warn);
const openPageWithoutCopies = () => new StoredTexts(new PageStorage('mine.'), warn);

/** Simulates that the browser writes `localStorage` to the disk. */
const writeToDisk = () => {
  // Takes the marks and the note along with the texts. Later changes to `localStorage` don't reach
  // this object.
  storedOnDisk = { ...localStorage };
};

/** Simulates that the browser is killed. Only what was written to the disk is left of `localStorage`. */
const killBrowser = () => {
  // Needed because `Object.assign` only adds or replaces keys, so keys newer than the snapshot
  // would survive.
  localStorage.clear();
  Object.assign(localStorage, storedOnDisk);
};

/** Makes `localStorage` refuse all texts, until `mockRestore` is called on the result. */
const fillStorage = () =>
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    // Marks are refused too, because they also go through `setItem`. Reading and removing still
    // work.
    throw new DOMException('full', 'QuotaExceededError');
  });

beforeEach(async () => {
  localStorage.clear();
  writeToDisk();
  const deletion = indexedDB.deleteDatabase('picnic-kiosk.copies');
  await new Promise((resolve) => {
    deletion.onsuccess = resolve;
  });
});

afterEach(() => vi.restoreAllMocks());

test('keeps all changes of a killed browser', async () => {
  const page = await openPage();
  page.set('save', 'old');
  page.set('session', 'old');
  writeToDisk();
  page.set('save', 'new');
  page.set('account', 'new');
  // The removal is stored as a copy without text. Its time is above the mark in the snapshot, so
  // it wins over the 'old' that the kill brings back.
  page.remove('session');
  killBrowser();
  const next = await openPage();
  expect(['save', 'account', 'session'].map((key) => next.get(key))).toEqual(['new', 'new', undefined]);
});

test('keeps all changes if the browser has written to the disk between a text and its mark', async () => {
  const page = await openPage();
  page.set('account', 'old');
  page.set('save', 'old');
  writeToDisk();
  const { setItem } = Storage.prototype;
  // Only the first call is replaced, which stores the text of `account`. The snapshot then pairs
  // the new text with the old mark, and lacks the new `save`.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(function (this: Storage, ...change) {
    setItem.apply(this, change);
    writeToDisk();
  });
  page.set('account', 'new');
  page.set('save', 'new');
  killBrowser();
  const next = await openPage();
  expect([next.get('account'), next.get('save')]).toEqual(['new', 'new']);
});

test('keeps an account deleted', async () => {
  const page = await openPage();
  page.set('account', 'deleted');
  writeToDisk();
  page.clear();
  killBrowser();
  expect((await openPage()).get('account')).toBeUndefined();
});

test('keeps the last text if two tabs write in turn', async () => {
  const tabs = [await openPage(), await openPage()];
  for (const text of ['1', '2', '3', '4']) {
    // '1' and '3' go to the second tab, '2' and '4' to the first. Only '1' reaches the disk, so
    // the others must come from the copies.
    tabs[Number(text) % 2]?.set('save', text);
    if (text === '1') writeToDisk();
    killBrowser();
    expect((await openPage()).get('save')).toBe(text);
  }
});

test('keeps the last text after the clock was set back', async () => {
  const page = await openPage();
  page.set('save', '1');
  writeToDisk();
  // With a mark of 1000, the next change gets the time 1001 instead of 1, so its copy still counts
  // as newer.
  vi.spyOn(Date, 'now').mockReturnValue(1);
  page.set('save', '2');
  killBrowser();
  expect((await openPage()).get('save')).toBe('2');
});

test('keeps the last text if the clock was set back before a visit in which IndexedDB refuses all writes', async () => {
  const page = await openPage();
  // Dates the copy of 'old' about eleven days ahead. The next page must go beyond that time, or
  // its mark would lose against this copy.
  vi.spyOn(Date, 'now').mockReturnValueOnce(Date.now() + 1e9);
  page.set('save', 'old');
  await TextCopies.open();
  killBrowser();
  vi.spyOn(TextCopies.prototype, 'write').mockReturnValue();
  const next = await openPage();
  expect(next.get('save')).toBe('old');
  next.set('save', 'new');
  expect((await openPage()).get('save')).toBe('new');
});

test('restores nothing if the player has continued in a page without copies', async () => {
  const page = await openPage();
  page.set('account', 'first');
  page.set('save', 'first');
  writeToDisk();
  page.set('account', 'second');
  page.set('save', 'second');
  await TextCopies.open();
  killBrowser();
  const next = openPageWithoutCopies();
  // This text is already stored, so its mark stays older than the copy of 'second'. Only the note
  // prevents that copy from being restored next to the continued `save`.
  next.set('account', 'first');
  next.set('save', 'first, continued');
  // The first visit removes the note, so the second one shows that the outdated copies were really
  // replaced.
  for (let visit = 0; visit < 2; visit++) {
    const last = await openPage();
    expect([last.get('account'), last.get('save')]).toEqual(['first', 'first, continued']);
  }
});

test('deletes everything if `localStorage` refuses the marks', async () => {
  const page = await openPage();
  page.set('session', 'deleted');
  page.set('account', 'deleted');
  writeToDisk();
  const refuse = fillStorage();
  // The copy of a removal is written before its mark, so it exists although the mark is refused.
  page.clear();
  refuse.mockRestore();
  for (const end of [() => {}, killBrowser]) {
    end();
    const next = await openPage();
    expect([next.get('session'), next.get('account')]).toEqual([undefined, undefined]);
  }
});

test('deletes restored texts that `localStorage` has refused', async () => {
  (await openPage()).set('account', 'deleted');
  killBrowser();
  const refuse = fillStorage();
  const page = await openPage();
  expect(page.get('account')).toBe('deleted');
  page.clear();
  refuse.mockRestore();
  expect((await openPage()).get('account')).toBeUndefined();
});

test.each([
  ['written', (page: StoredTexts) => page.set('save', 'newest'), 'newest'],
  ['deleted', (page: StoredTexts) => page.clear(), undefined],
])('keeps what a page without copies has %s after the browser was killed', async (_what, change, expected) => {
  const page = await openPage();
  page.set('save', 'old');
  writeToDisk();
  page.set('save', 'lost');
  await TextCopies.open();
  killBrowser();
  // After the deletion, `save` is no longer among the stored keys. `open` finds it through the
  // copies and replaces 'lost' with a removal.
  change(openPageWithoutCopies());
  expect((await openPage()).get('save')).toBe(expected);
});

test('opens the database again if the browser has closed it', async () => {
  const page = await openPage();
  const { transaction } = IDBDatabase.prototype;
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(function (this: IDBDatabase, ...options) {
    // A closed connection throws when a transaction is requested, so this write fails at first.
    this.close();
    return transaction.apply(this, options);
  });
  page.set('save', 'new');
  await expect.poll(async () => (await TextCopies.open()).found).toMatchObject([{ key: 'save', text: 'new' }]);
  killBrowser();
  expect((await openPage()).get('save')).toBe('new');
});

test('writes no copy of a text that `localStorage` refuses', async () => {
  const page = await openPage();
  page.set('save', 'old');
  const refuse = fillStorage();
  // `setItem` throws before the copy is made, so the page shows a text that neither storage holds.
  page.set('save', 'refused');
  expect([page.get('save'), page.hasStored('save')]).toEqual(['refused', false]);
  refuse.mockRestore();
  expect((await openPage()).get('save')).toBe('old');
});

test('knows which texts a full disk has refused, and stores them as soon as it has space again', async () => {
  const page = await openPage();
  page.set('account', 'kept');
  await TextCopies.open();
  const freeDisk = fillDisk();
  // Writes nothing, because the text is unchanged. A new copy would be refused, and `account`
  // would no longer count as stored.
  page.set('account', 'kept');
  page.set('save', '1');
  await expect.poll(() => page.hasStored('save')).toBe(false);
  expect(page.hasStored('account')).toBe(true);
  freeDisk();
  page.set('settings', 'new');
  await expect.poll(() => page.hasStored('save')).toBe(true);
  killBrowser();
  const next = await openPage();
  expect(['account', 'save', 'settings'].map((key) => next.get(key))).toEqual(['kept', '1', 'new']);
});

test('restores nothing from before a visit on a full disk', async () => {
  // The snapshot is still empty, so after the kill this text exists only as a copy.
  (await openPage()).set('save', 'lost');
  killBrowser();
  const freeDisk = fillDisk();
  const page = await openPage();
  page.set('account', 'new');
  await expect.poll(() => page.hasStored('account')).toBe(false);
  freeDisk();
  const next = await openPage();
  expect([next.get('account'), next.get('save')]).toEqual(['new', undefined]);
});

test('keeps the newer text of another tab if an older one was refused by a full disk', async () => {
  const [old, next] = [await openPage(), await openPage()];
  const freeDisk = fillDisk();
  old.set('save', 'old');
  await expect.poll(() => old.hasStored('save')).toBe(false);
  freeDisk();
  writeToDisk();
  next.set('save', 'new');
  // The refused 'old' has a lower time than the mark that the other tab has set since, so
  // `isLatest` rejects it.
  old.set('settings', 'new');
  await TextCopies.open();
  killBrowser();
  expect((await openPage()).get('save')).toBe('new');
});
