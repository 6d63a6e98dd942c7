import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';

/** Saves a screenshot, and throws an error with its path. */
export async function failWithPicture(page: Pick<Page, 'screenshot'>, when: string, error: unknown): Promise<never> {
  const picture = join(tmpdir(), `trouble ${when}.png`.replaceAll(/[^\w.]+/g, '-'));
  await page.screenshot({ path: picture });
  throw new Error(`The test failed while ${when}. Screenshot: ${picture}`, { cause: error });
}
