/*
 * Queues notices so that they appear one at a time, and gives each caller the promises and the
 * `end` function of its own notice. The queued job stores its resolver in `resolveShown`, which
 * `viewDidAppear` calls once the window is visible.
 */
import { AsyncQueue } from '#framework/async/AsyncQueue';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { EventNewsView } from './EventNewsView';
import type { NoticeContent, ShownNotice } from './showNotice';

/** Shows notices one after another. */
@viewController('EventNewsViewController')
export class EventNewsViewController extends BaseViewController<EventNewsView> {
  private readonly queue = new AsyncQueue('A notice');
  private resolveShown = (): void => undefined;

  showNotice(notice: NoticeContent): ShownNotice {
    let state: 'waits' | 'shows' | 'over' = 'waits';
    let resolveShown = (): void => undefined;
    const whenShown = new Promise<void>((resolve) => {
      resolveShown = resolve;
    });
    const whenClosed = this.queue.enqueue(async () => {
      try {
        // `end()` was called while the notice was waiting. The `finally` block still resolves
        // `whenShown`.
        if (state !== 'waits') return;
        state = 'shows';
        this.resolveShown = resolveShown;
        await showAndWait(this, notice);
      } finally {
        state = 'over';
        // Has no effect if the window has appeared. Otherwise, such as after a failed load,
        // callers would wait forever.
        resolveShown();
      }
    });
    const end = (): void => {
      // A waiting notice must not hide the window, because that could close someone else's notice.
      if (state === 'shows') this.hideView();
      state = 'over';
    };
    return { whenShown, whenClosed, end };
  }

  override viewDidAppear(): void {
    this.resolveShown();
  }
}
