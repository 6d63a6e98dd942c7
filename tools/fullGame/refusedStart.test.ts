import { expect, test } from 'vitest';
import { onNewPage } from './onNewPage';

/** Frames between two presses of the retry button, 6 seconds of game time. */
const FRAMES_BETWEEN_PRESSES = 200;

test('checks a refused player again only after a press of the retry button', async () => {
  const [checks, texts, reason] = await onNewPage({ watchedStory: true }, 5, async (game) => {
    const { engine } = await import('#engine/Engine');
    const { CLICK } = await import('#engine/components/Button');
    const { Label } = await import('#engine/components/Label');
    const { i18nManager } = await import('#framework/texts/i18nManager');
    const { registerClass } = await import('#framework/classes/registry');
    const texts = new Set<string>();
    const checks = [0];
    class Refusing {
      onInit(): void {}
      onEnterGame(): void {}
      setUserId(_uid: string, answer: (isAccepted: boolean) => void): void {
        const press = checks.length - 1;
        checks[press] = (checks[press] ?? 0) + 1;
        answer(press === 2);
      }
    }
    registerClass('AntiAddictionBridge')(Refusing);
    let frames = 0;
    await game.open(() => {
      const notice = engine.root.find('start_failure');
      if (notice) texts.add(notice.find('text')?.getComponent(Label)?.text ?? '');
      if (!notice || ++frames % FRAMES_BETWEEN_PRESSES) return undefined;
      checks.push(0);
      notice.find('retry_btn')?.emit(CLICK);
      return undefined;
    });
    return [checks, [...texts], i18nManager.getStringForKey('UI_start_not_allowed')] as const;
  });
  // Numbers of checks: after the start, after the first press, and after the second press. A refused player is checked
  // twice, because the game logs in again once by itself.
  expect(checks).toEqual([2, 2, 1]);
  expect(texts).toEqual([reason]);
});
