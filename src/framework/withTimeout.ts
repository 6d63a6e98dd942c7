import { PromiseError } from './PromiseError';
import { ports } from './ports';

/** Fails with `message` when the answer takes longer than so many milliseconds; what it brings later is dropped. */
export function withTimeout<T>(answer: Promise<T>, milliseconds: number, message: string): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = ports.clock.after(milliseconds, () => reject(PromiseError.errorWith(message)));
    answer.then(resolve, reject).finally(stop);
  });
}
