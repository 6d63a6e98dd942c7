import { AsyncQueue } from '#framework/AsyncQueue';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { EventNewsView } from './EventNewsView';
import type { NoticeContent, ShownNotice } from './showNotice';

/** Shows notices one after another. */
@viewController('EventNewsViewController')
export class EventNewsViewController extends BaseViewController<EventNewsView> {
  private readonly queue = new AsyncQueue('A notice');
  private tellShown = (): void => undefined;

  tell(news: NoticeContent): ShownNotice {
    let state: 'waits' | 'shows' | 'over' = 'waits';
    let tellShown = (): void => undefined;
    const shown = new Promise<void>((resolve) => {
      tellShown = resolve;
    });
    const gone = this.queue.enqueue(async () => {
      try {
        if (state !== 'waits') return;
        state = 'shows';
        this.tellShown = tellShown;
        await showAndWait(this, news);
      } finally {
        state = 'over';
        tellShown();
      }
    });
    const end = (): void => {
      if (state === 'shows') this.hideView();
      state = 'over';
    };
    return { shown, gone, end };
  }

  override viewDidAppear(): void {
    this.tellShown();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    EventNewsViewController: EventNewsViewController;
  }
}
