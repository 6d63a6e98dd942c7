import type { WallClock } from '#engine/Host';
import type { DnBridge } from '#hosts/native/DnBridge';
import type { NativeBridge } from '#hosts/native/NativeBridge';
import type { AppDouble } from '#hosts/native/testing/AppDouble';
import type { StoreBehaviour } from '#hosts/native/testing/stores';

/**
 * How a call of the runtime can fail:
 * - refused: the runtime reports a failure, such as a login window that the player has closed
 * - unanswered: the runtime never answers
 * - late: the answer takes `LATE_SECONDS`
 * - twice: the same answer comes again a second later
 * - nonsense: the answer has none of the expected data
 * - missing: the runtime does not have this function
 */
export const CALL_FAULTS = ['refused', 'unanswered', 'late', 'twice', 'nonsense', 'missing'] as const;
export type CallFault = (typeof CALL_FAULTS)[number];

/** Longer than all timeouts of logins. */
export const LATE_SECONDS = 45;
const ANSWER_MS = 50;
const REFUSALS: StoreBehaviour = {
  login: 'cancelled',
  mayPlay: false,
  maySpend: false,
  video: 'broken off',
  pay: 'cancelled',
};

type Call = (...values: unknown[]) => unknown;

/**
 * Passes the game's calls to the test doubles of a runtime, and their answers back to the game. Answers take game time.
 * Each call can fail once.
 */
export class RuntimeCalls {
  /** Names of all functions that the game has called since its last start. */
  readonly made = new Set<string>();
  /** Timers of the running game. */
  after: WallClock['after'] = () => () => {};
  private readonly faults = new Map<string, CallFault>();

  constructor(private readonly behaviour: StoreBehaviour) {}

  /**
   * Lets the next call of this function fail. A missing function is missing until the end of the page. `name` is the name
   * as in `made`. Functions of apps have a class, such as "AppleLogin.login".
   */
  fail(name: string, fault: CallFault): void {
    this.faults.set(name, fault);
  }

  /** Forgets the calls and faults of the last start. */
  reset(): void {
    this.made.clear();
    this.faults.clear();
  }

  /** Wraps the functions of a mini game's runtime, or of the publisher's library. */
  wrapMini<Doubles extends object>(doubles: Doubles): Doubles {
    return this.wrap(doubles, (name, call, values) => this.callMini(name, call, values));
  }

  /** Wraps the library of the DN store. The last parameter of its functions can be a callback. */
  wrapDn(dn: DnBridge): DnBridge {
    const wrapGroup = (group: object) =>
      this.wrap(group, (name, call, values) => {
        const fault = this.take(name);
        const hear = values.at(-1);
        if (typeof hear !== 'function') return call(...values);
        const answer = (...data: unknown[]) => {
          const changed = fault === 'nonsense' ? data.map((each) => (typeof each === 'string' ? '{}' : each)) : data;
          this.deliver(fault, () => hear(...changed));
        };
        return this.refuseDuring(fault, () => call(...values.slice(0, -1), answer));
      });
    return Object.fromEntries(Object.entries(dn).map(([name, group]) => [name, wrapGroup(group)]));
  }

  /** Wraps an app. It answers most calls with events. */
  wrapApp(app: AppDouble): NativeBridge {
    let fault: CallFault | undefined;
    app.deliver = (text, hear) => {
      const data = fault === 'nonsense' ? '{}' : text;
      this.deliver(fault, () => hear(data));
    };
    const run = (name: string, call: () => unknown) => {
      fault = this.take(name);
      try {
        return this.refuseDuring(fault, call);
      } finally {
        fault = undefined;
      }
    };
    return {
      os: app.os,
      on: (event, listener) => app.on(event, listener),
      send: (event, text) => void (this.isMissing(event) || run(event, () => app.send(event, text))),
      callStatic: (className, method, ...values) => {
        const name = `${className}.${method}`;
        const call = () => app.callStatic(className, method, ...values);
        if (!Object.hasOwn(app.answers, name)) return call();
        if (this.isMissing(name)) throw new Error(`There is no ${name}.`);
        return run(name, call);
      },
    };
  }

  private wrap<Doubles extends object>(
    doubles: Doubles,
    run: (name: string, call: Call, values: unknown[]) => unknown,
  ): Doubles {
    return new Proxy(doubles, {
      get: (target, name) => {
        const call: unknown = Reflect.get(target, name);
        if (typeof name !== 'string' || typeof call !== 'function') return call;
        if (this.isMissing(name)) return undefined;
        return (...values: unknown[]) => run(name, call.bind(target), values);
      },
    });
  }

  private callMini(name: string, call: Call, values: unknown[]): unknown {
    const fault = this.take(name);
    const [options] = values as [{ success?: Call; fail?: Call } | undefined];
    const error = { errMsg: `${name}:fail`, errCode: 1 };
    const { success, fail } = options ?? {};
    if (success || fail) {
      const answer = (hear: Call | undefined) => (data: unknown) => this.deliver(fault, () => hear?.(data));
      if (fault === 'refused') return answer(fail)(error);
      if (fault === 'nonsense') return answer(success)({});
      return call({ ...options, success: answer(success), fail: answer(fail) });
    }
    const result = call(...values);
    if (!(result instanceof Promise)) return result;
    return new Promise((resolve, reject) => {
      if (fault === 'refused') this.deliver(fault, () => reject(error));
      else result.then((data) => this.deliver(fault, () => resolve(fault === 'nonsense' ? {} : data)), reject);
    });
  }

  private isMissing(name: string): boolean {
    return this.faults.get(name) === 'missing';
  }

  /** Returns the fault of this call, and removes it, so that the next call succeeds. */
  private take(name: string): CallFault | undefined {
    this.made.add(name);
    const fault = this.faults.get(name);
    this.faults.delete(name);
    return fault;
  }

  /** Makes a call. If `fault` is "refused", the player or the store refuses everything meanwhile. */
  private refuseDuring(fault: CallFault | undefined, call: () => unknown): unknown {
    if (fault !== 'refused') return call();
    const before = { ...this.behaviour };
    Object.assign(this.behaviour, REFUSALS);
    try {
      return call();
    } finally {
      for (const name of Object.keys(REFUSALS)) Reflect.set(this.behaviour, name, Reflect.get(before, name));
    }
  }

  private deliver(fault: CallFault | undefined, answer: () => void): void {
    if (fault === 'unanswered') return;
    this.after(fault === 'late' ? LATE_SECONDS * 1000 : ANSWER_MS, answer);
    if (fault === 'twice') this.after(ANSWER_MS + 1000, answer);
  }
}
