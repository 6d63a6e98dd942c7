/**
 * Makes a page as slow as an old phone: 5 frames a second, and every 5 seconds a pause of a second. Playwright runs it in
 * the page before the page's own scripts, so it must not use anything from outside. Frames also stop while the page's
 * `isFrozen` is true.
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
