/** Functions of a simulated app by their names. Each gets the values that the game sends. */
export type Calls = Readonly<Record<string, (...values: string[]) => unknown>>;

/** Returns the app's answer as JSON text. It is empty if the app does not know the name. */
export function answer(calls: Calls, name: string, values: string): string {
  const call = Object.hasOwn(calls, name) ? calls[name] : undefined;
  console.info(call ? 'The game calls' : 'The app does not know', name, values);
  return call ? JSON.stringify(call(...JSON.parse(values)) ?? null) : '';
}

/** Sends an event to the game after the current call has returned, as real apps do. */
export function sendEvent(name: string, data: string | object = ''): void {
  const text = typeof data === 'string' ? data : JSON.stringify(data);
  console.info('The app sends', name, text);
  setTimeout(() => window.sendToGame(name, text));
}

/** Reports a payment to the local game server, as the store does. */
export async function reportPayment(uid: string, orderId: string): Promise<void> {
  const body = JSON.stringify([uid, orderId]);
  const { ok, status } = await fetch(`${import.meta.env.SERVER_SWITCHES}/pay`, { method: 'POST', body });
  if (!ok) throw new Error(`The game server has refused the payment with ${status}.`);
}
