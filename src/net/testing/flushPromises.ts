/** Runs the callbacks of settled promises, also of promises that these callbacks settle. */
export async function flushPromises(): Promise<void> {
  for (let turn = 0; turn < 50; turn++) await Promise.resolve();
}
