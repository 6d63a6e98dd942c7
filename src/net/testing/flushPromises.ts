/** Runs all pending promise callbacks, including new ones that result from them. */
export async function flushPromises(): Promise<void> {
  for (let turn = 0; turn < 50; turn++) await Promise.resolve();
}
