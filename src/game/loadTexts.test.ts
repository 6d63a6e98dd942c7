/*
 * Calls loadTexts twice against the shared i18nManager, so a failed first load must not stop the
 * second from filling the labels.
 */
import { expect, test } from 'vitest';
import { i18nManager } from '#framework/texts/i18nManager';
import { loadTexts } from './loadTexts';

test('rejects if the texts cannot be loaded, and loads them at the next attempt', async () => {
  await expect(loadTexts(() => Promise.reject(new Error('offline')))).rejects.toThrow('offline');
  await loadTexts(async () => ({ json: { greeting: '你好' } }));
  expect(i18nManager.getLabel('greeting')).toBe('你好');
});
