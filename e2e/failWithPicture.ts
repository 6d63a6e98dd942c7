import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';

/** Leaves a picture of where the player got stuck. */
export async function failWithPicture(page: Page, when: string, error: unknown): Promise<never> {
  const picture = join(tmpdir(), `trouble ${when}.png`.replaceAll(/[^\w.]+/g, '-'));
  await page.screenshot({ path: picture });
  throw new Error(`Stuck when ${when}; see ${picture}.`, { cause: error });
}
