import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vitest/config';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import { launchOptions } from './tools/chromium.mjs';

/** Files that list others are compiled each time: there may be new ones. Vitest only knows them without a type. */
const freshLists: Plugin = {
  name: 'fresh-lists',
  configureVitest: ({ experimental_defineCacheKeyGenerator: keep }) =>
    keep(({ sourceCode }) => (sourceCode.includes('import.meta.glob') ? false : undefined)),
};

/** Milliseconds. Real servers, clients and pages run in some: a busy machine is no fault. */
const patient = { testTimeout: 300_000, hookTimeout: 300_000 };

/** What one test replaces is back for the next, and what its doubles have heard is forgotten. */
const alone = { clearMocks: true, restoreMocks: true, unstubEnvs: true, unstubGlobals: true };

/** These play for a minute or more: started last, they would keep everybody waiting alone. */
const LONG = /soak|fullGame|scenarios/;

class LongFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files);
    const isLong = ({ moduleId }: TestSpecification) => LONG.test(moduleId);
    return [...sorted.filter(isLong), ...sorted.filter((file) => !isLong(file))];
  }
}

export default defineConfig({
  test: {
    sequence: { sequencer: LongFirst },
    // What was compiled once is read from the disk: most of a short run was spent on it.
    experimental: { fsModuleCache: true },
    // Only here it counts: a busy machine's browser takes its time.
    browser: { connectTimeout: 600_000 },
    projects: [
      {
        extends: './vite.config.ts',
        plugins: [freshLists],
        test: {
          name: 'node',
          include: ['{src,server,tools,schema,content}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'node_modules/**'],
          environment: 'node',
          setupFiles: ['tools/fullGame/fixedDate.ts', 'src/game/generated/prefabFolders.ts'],
          ...alone,
          ...patient,
        },
      },
      {
        extends: './vite.config.ts',
        test: {
          name: 'browser',
          include: ['{src,tools}/**/*.browser.test.ts'],
          ...patient,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: launchOptions() }),
            instances: [{ browser: 'chromium', viewport: { width: 750, height: 1334 } }],
          },
        },
      },
    ],
  },
});
