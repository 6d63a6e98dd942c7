import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vitest/config';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import { launchOptions } from './tools/chromium.mjs';

/**
 * Compiles files that use `import.meta.glob` in each run, because the files that they import may have changed. Vitest
 * does this itself only if no type argument follows `import.meta.glob`.
 */
const freshLists: Plugin = {
  name: 'fresh-lists',
  configureVitest: ({ experimental_defineCacheKeyGenerator: keep }) =>
    keep(({ sourceCode }) => (sourceCode.includes('import.meta.glob') ? false : undefined)),
};

/** Milliseconds. Long, because some tests run a real server and several clients, and the machine may be busy. */
const patient = { testTimeout: 300_000, hookTimeout: 300_000 };

/** Restores after each test what it has replaced, and deletes the recorded calls of its test doubles. */
const alone = { clearMocks: true, restoreMocks: true, unstubEnvs: true, unstubGlobals: true };

/** Tests that take a minute or more. They start first, so that the run does not end with one of them running alone. */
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
    // Stores compiled files on the disk. Otherwise, a short run spends most of its time compiling.
    experimental: { fsModuleCache: true },
    // Milliseconds. Vitest reads this option only here, not in a project. On a busy machine, the browser starts slowly.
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
