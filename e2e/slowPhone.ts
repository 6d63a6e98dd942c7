/**
 * Makes a page as slow as an old phone: 5 frames per second, and a pause of one second every 5 seconds. While
 * `window.isFrozen` is true, there are no frames. Playwright runs this function in the page, so it can't use anything
 * outside of it.
 */
export function slowDown(): void {
  let frames = 0;
  window.requestAnimationFrame = (run) =>
    window.setTimeout(() => {
      if (Reflect.get(window, 'isFrozen')) {
        window.requestAnimationFrame(run);
        return;
      }
      const end = performance.now() + (++frames % 25 ? 0 : 1000);
      while (performance.now() < end);
      run(performance.now());
    }, 200);
}
