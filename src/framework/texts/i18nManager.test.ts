/*
 * Follows one label from its bare key to translated text, through a failed load, a successful one
 * and a change of language. Each step passes its own loader and so decides what the table holds.
 */
import { expect, test } from 'vitest';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { connectHost } from '../host/ports';
import { i18nLabel } from '../widgets/i18nLabel';
import { i18nManager } from './i18nManager';

test('updates visible texts when their table is loaded', async () => {
  engine.boot(new HeadlessHost(true));
  connectHost(engine.host);
  const node = new Node('title');
  const label = node.addComponent(Label);
  const translated = node.addComponent(i18nLabel);
  translated.string = 'level';
  translated.setParams(3, 7);
  engine.root.addChild(node);
  expect(label.text).toBe('level');

  // Sets the same language again to load its texts. The first attempt fails.
  await i18nManager.setupLanguage('zh', () => Promise.reject(new Error('offline')));
  expect(label.text).toBe('level');
  const asked: string[] = [];
  await i18nManager.setupLanguage('zh', async (path) => {
    asked.push(path);
    return { json: { level: '&0 / &1, &0', empty: '' } };
  });
  expect(asked).toEqual(['i18n/zh/label/i18n_zh']);
  expect(label.text).toBe('3 / 7, 3');
  expect(i18nManager.getLabel('level')).toBe('&0 / &1, &0');
  // An unknown key serves as its own text and still takes parameters. `$&` must come out
  // unchanged, though `String.replace` gives it a meaning in a replacement string.
  expect(i18nManager.getLabel('empty &0', ['$&'])).toBe('empty $&');
  // Plain objects inherit this name, so a simple lookup in the table would find a function.
  expect(i18nManager.getLabel('toString')).toBe('toString');

  node.active = false;
  await i18nManager.setupLanguage('en', async () => ({ json: { level: 'Level &0' } }));
  // An inactive label keeps its old text and catches up when its node is active again.
  expect(label.text).toBe('3 / 7, 3');
  node.active = true;
  expect(label.text).toBe('Level 3');
});
