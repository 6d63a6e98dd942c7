import { expect, test } from 'vitest';
import { BaseURLs } from '#framework/constants/ServerURLs';
import { describeBuild } from './describeBuild';

test.each([
  ['/api', /^This is a TEST BUILD.*"\/api".*https:/],
  [BaseURLs.Release, /^This is a RELEASE/],
])('says which build has the address %s', (baseUrl, expected) => {
  expect(describeBuild(`web|${baseUrl}|resources`)).toMatch(expected);
});

test('names the settings that still have example values', () => {
  const settings = { company: '野餐小铺工作室', contactEmail: 'help@studio.cn', shareHost: 'https://share.example' };
  expect(describeBuild('web|/api|resources', settings)).toMatch(/EXAMPLE VALUES: company, shareHost\.$/);
  expect(describeBuild('web|/api|resources', { company: 'Studio' })).not.toContain('EXAMPLE');
});
