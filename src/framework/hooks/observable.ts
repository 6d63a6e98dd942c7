import { type Observable, Subject } from 'rxjs';

/**
 * Adds an observable to a property. For the property "coins", it is called "coins$" and emits each value that is set.
 * All instances of the class share one value.
 */
export const observable = (initialValue: unknown) => (prototype: object, property: string) => {
  const stream = new Subject<unknown>();
  const changes = stream.asObservable();
  let value = initialValue;
  Object.defineProperty(prototype, property, {
    configurable: true,
    enumerable: true,
    get: () => value,
    set: (next: unknown) => {
      value = next;
      stream.next(next);
    },
  });
  Object.defineProperty(prototype, `${property}$`, { configurable: true, get: () => changes });
};

export class BaseObservable {
  getObservable<T>(property: string): Observable<T> {
    const stream = (this as unknown as Record<string, Observable<T> | undefined>)[`${property}$`];
    if (!stream) throw new Error(`Check if the ${property} property mark with @observable.`);
    return stream;
  }
}
