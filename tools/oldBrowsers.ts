import type { Plugin } from 'vite';
import { polyfills } from '../src/hosts/polyfills.ts';

/** Methods and classes that phones of 2020 may lack. */
const NEW_METHODS = [
  'allKeyed any at checkVisibility findLast findLastIndex fromAsync getOrInsert getOrInsertComputed groupBy hasOwn',
  'isDisjointFrom isSubsetOf isSupersetOf isWellFormed randomUUID replaceAll requestIdleCallback structuredClone',
  'symmetricDifference toReversed toSorted toSpliced toWellFormed with withResolvers',
  'AggregateError FinalizationRegistry WeakRef',
].flatMap((names) => names.split(' '));

const polyfilled = new Set(polyfills.flatMap(([, methods]) => Object.keys(methods)));
/** Finds calls of `NEW_METHODS` that have no polyfill. */
const NEW_CALL = new RegExp(
  `(?<=[.=(,:?&|!]|\\bnew )(?:${NEW_METHODS.filter((name) => !polyfilled.has(name)).join('|')})\\(`,
);
/**
 * Finds syntax that old browsers can't read: private fields, static blocks, assignments such as `??=`, and lookbehind
 * in regular expressions. One of these stops the whole script.
 */
const NEW_SYNTAX = /\.#\w|\bstatic\s*\{|(?:\?\?|\|\||&&)=|\(\?<[=!]/;

/**
 * Returns a part of a built script that phones of 2020 can't run, with the code around it. undefined if there is none.
 */
export function findUnsupportedCode(code: string): string | undefined {
  const place = [NEW_CALL, NEW_SYNTAX].map((each) => code.search(each)).find((at) => at >= 0);
  return place === undefined ? undefined : code.slice(Math.max(0, place - 60), place + 60);
}

/**
 * Vite plugin: stops the build if old phones can't run its code. src/hosts/polyfills.ts adds methods that they lack.
 */
export function oldBrowsers(): Plugin {
  return {
    name: 'old-browsers',
    apply: 'build',
    generateBundle(_options, bundle) {
      for (const file of Object.values(bundle)) {
        const unsupported = file.type === 'chunk' && findUnsupportedCode(file.code);
        if (unsupported) this.error(`Phones of 2020 can't run this code in ${file.fileName}: …${unsupported}…`);
      }
    },
  };
}
