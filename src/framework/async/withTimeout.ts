import { ports } from '../host/ports';
import { PromiseError } from './PromiseError';

/** Rejects with `message` if `promise` takes longer than `milliseconds`. A later result is ignored. */
export function withTimeout<T>(promise: Promise<T>, milliseconds: number, message: string): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = ports.clock.after(milliseconds, () => reject(PromiseError.errorWith(message)));
    promise.then(resolve, reject).finally(stop);
  });
}
