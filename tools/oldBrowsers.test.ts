/*
 * Checks findUnsupportedCode with short scripts that it must report or accept.
 */
import { expect, test } from 'vitest';
import { findUnsupportedCode } from './oldBrowsers';

test.each([
  'let a=Object.groupBy(b,c)',
  'const a=structuredClone(b)',
  'new WeakRef(a)',
  'class a{static{this.b=1}}',
  'this.#a',
  'a??=b',
  '/(?<=a)b/',
])('rejects a build with "%s"', (code) => {
  expect(findUnsupportedCode(`f();${code};f()`)).toContain(code);
});

// `any(b){}` defines a method, and in `findLast?.(c)` the bracket doesn't directly follow the
// name.
test.each(['a.toSorted().at(-1)', 'class a{any(b){}with(c){}}', 'a?.b??c', '/(?<name>a)/', 'b=a.findLast?.(c)'])(
  'accepts a build with "%s"',
  (code) => {
    expect(findUnsupportedCode(code)).toBeUndefined();
  },
);
