import type { NativeBridge } from '../NativeBridge';

type Value = string | number | boolean;
export type Answer = Value | undefined | ((app: AppDouble, ...values: readonly Value[]) => unknown);

/**
 * Test double of the native app. `answers` contains the results of its methods, such as "AppleLogin.login", and its
 * reactions to events. Methods and events that are not in `answers` are missing, as in an older app.
 */
export class AppDouble implements NativeBridge {
  /** Calls and events that the app or the DN store's library has received: the name, then the parameters. */
  readonly receivedCalls: (readonly [string, ...Value[]])[] = [];
  /** Passes the text of an event to the game. By default, this happens after the current call has returned. */
  deliver: (text: string, hear: (text: string) => void) => void = (text, hear) => void setTimeout(() => hear(text));
  private readonly listeners = new Map<string, ((text: string) => void)[]>();

  constructor(
    readonly os: 'Android' | 'iOS',
    readonly answers: Readonly<Record<string, Answer>>,
  ) {}

  callStatic(className: string, method: string, ...values: readonly Value[]): unknown {
    return this.answer(`${className}.${method}`, values);
  }

  on(event: string, listener: (text: string) => void): void {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener]);
  }

  send(event: string, text: string): void {
    this.answer(event, [text]);
  }

  sendEvent(event: string, data: Value | object = ''): void {
    this.deliver(typeof data === 'object' ? JSON.stringify(data) : String(data), (text) => {
      for (const listener of this.listeners.get(event) ?? []) listener(text);
    });
  }

  /** Returns the parameters of each call with this name. */
  calls(name: string): readonly (readonly Value[])[] {
    return this.receivedCalls.filter(([calledName]) => calledName === name).map(([, ...values]) => values);
  }

  recordCall(name: string, ...values: readonly Value[]): void {
    this.receivedCalls.push([name, ...values]);
  }

  private answer(name: string, values: readonly Value[]): unknown {
    if (!Object.hasOwn(this.answers, name)) throw new Error(`There is no ${name}.`);
    this.recordCall(name, ...values);
    const answer = this.answers[name];
    return typeof answer === 'function' ? answer(this, ...values) : answer;
  }
}
