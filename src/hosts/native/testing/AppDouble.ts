import type { NativeBridge } from '../NativeBridge';

type Value = string | number | boolean;
export type Answer = Value | undefined | ((app: AppDouble, ...values: readonly Value[]) => unknown);

/**
 * Test double of the native app. `answers` contains the results of its methods, such as "AppleLogin.login", and its
 * reactions to events. Methods that are not in `answers` are missing, as in an older app.
 */
export class AppDouble implements NativeBridge {
  /** Calls and events that the app or the DN store's library has received: the name, then the parameters. */
  readonly asked: (readonly [string, ...Value[]])[] = [];
  readonly pages: string[] = [];
  restarts = 0;
  private readonly listeners = new Map<string, ((text: string) => void)[]>();

  constructor(
    readonly os: 'Android' | 'iOS',
    readonly answers: Readonly<Record<string, Answer>>,
  ) {}

  callStatic(className: string, method: string, ...values: readonly Value[]): unknown {
    const name = `${className}.${method}`;
    if (!Object.hasOwn(this.answers, name)) throw new Error(`There is no ${name}.`);
    return this.answer(name, values);
  }

  on(event: string, hear: (text: string) => void): void {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), hear]);
  }

  send(event: string, text: string): void {
    this.answer(event, [text]);
  }

  open(url: string): void {
    this.pages.push(url);
  }

  restart(): void {
    this.restarts++;
  }

  /** Sends an event to the game, after the current call has returned. */
  say(event: string, word: Value | object = ''): void {
    const text = typeof word === 'object' ? JSON.stringify(word) : String(word);
    setTimeout(() => {
      for (const hear of this.listeners.get(event) ?? []) hear(text);
    });
  }

  /** Returns the parameters of each call with this name. */
  calls(name: string): readonly (readonly Value[])[] {
    return this.asked.filter(([asked]) => asked === name).map(([, ...values]) => values);
  }

  note(name: string, ...values: readonly Value[]): void {
    this.asked.push([name, ...values]);
  }

  private answer(name: string, values: readonly Value[]): unknown {
    this.note(name, ...values);
    const answer = this.answers[name];
    return typeof answer === 'function' ? answer(this, ...values) : answer;
  }
}
