import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { buildSettings } from '#platform/buildSettings';
import { fillLegalText } from './fillLegalText';

const FOLDER = 'content/files/resources/txts';

test('the legal texts name the company and the mail address of the publisher', async () => {
  const files = readdirSync(FOLDER).map((file) => readFileSync(`${FOLDER}/${file}`, 'utf8'));
  const texts = await Promise.all(files.map(fillLegalText));
  const { company, contactEmail } = buildSettings;
  expect([company, contactEmail].map((word) => texts.filter((text) => text.includes(word)).length)).toEqual([3, 2]);
  expect(texts.filter((text) => /[{}]/.test(text))).toEqual([]);
});
