/**
 * Simulates a full disk in the page. Chromium closes the connection to the database then, and refuses to open it again.
 * `localStorage` reports no error, but the texts are lost if the browser is killed. Returns a function that ends the
 * simulation.
 */
export function fillDisk(): () => void {
  const { transaction } = IDBDatabase.prototype;
  const { open } = IDBFactory.prototype;
  IDBDatabase.prototype.transaction = () => {
    throw new DOMException('closed', 'InvalidStateError');
  };
  IDBFactory.prototype.open = () => {
    const request = { error: new DOMException('full', 'QuotaExceededError') } as IDBOpenDBRequest;
    setTimeout(() => request.onerror?.(new Event('error')));
    return request;
  };
  return () => {
    IDBDatabase.prototype.transaction = transaction;
    IDBFactory.prototype.open = open;
  };
}
