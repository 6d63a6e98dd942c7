import { expect, test } from 'vitest';
import { BaseURLs } from '#framework/constants/ServerURLs';
import { describeBuild } from './describeBuild';

test.each([
  ['/api', /^This is a TEST BUILD.*"\/api".*https:/],
  [BaseURLs.Release, /^This is a RELEASE/],
])('says which build has the address %s', (baseUrl, expected) => {
  expect(describeBuild(`web|${baseUrl}|resources`)).toMatch(expected);
});
