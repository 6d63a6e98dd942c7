import type { Plugin } from 'vite';
import { polyfills } from '../src/hosts/polyfills.ts';

/** What browsers got after 2020, as far as nothing else bears the name. */
const NEW_METHODS = [
  'allKeyed any at checkVisibility findLast findLastIndex fromAsync getOrInsert getOrInsertComputed groupBy hasOwn',
  'isDisjointFrom isSubsetOf isSupersetOf isWellFormed randomUUID replaceAll requestIdleCallback structuredClone',
  'symmetricDifference toReversed toSorted toSpliced toWellFormed with withResolvers',
  'AggregateError FinalizationRegistry WeakRef',
].flatMap((names) => names.split(' '));

const polyfilled = new Set(polyfills.flatMap(([, methods]) => Object.keys(methods)));
/** Called, not defined: classes have methods of these names, too. */
const NEW_CALL = new RegExp(
  `(?<=[.=(,:?&|!]|\\bnew )(?:${NEW_METHODS.filter((name) => !polyfilled.has(name)).join('|')})\\(`,
);
/** A browser that cannot read one of them reads nothing of the script: fields, blocks of classes, patterns that look back. */
const NEW_SYNTAX = /\.#\w|\bstatic\s*\{|(?:\?\?|\|\||&&)=|\(\?<[=!]/;

/** The first thing in a built script that phones of 2020 lack, with what stands around it. */
export function findUnsupportedCode(code: string): string | undefined {
  const place = [NEW_CALL, NEW_SYNTAX].map((each) => code.search(each)).find((at) => at >= 0);
  return place === undefined ? undefined : code.slice(Math.max(0, place - 60), place + 60);
}

/** Lets no build through that an older phone could not play; src/hosts/polyfills.ts brings what is worth it. */
export function oldBrowsers(): Plugin {
  return {
    name: 'old-browsers',
    apply: 'build',
    generateBundle(_options, bundle) {
      for (const file of Object.values(bundle)) {
        const unsupported = file.type === 'chunk' && findUnsupportedCode(file.code);
        if (unsupported) this.error(`Phones of 2020 cannot run this in ${file.fileName}: …${unsupported}…`);
      }
    },
  };
}
