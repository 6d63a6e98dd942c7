/*
 * Builds the control page as one string of HTML. Each function becomes a form whose input holds
 * the example arguments as JSON, and each account becomes a line in the list of players. The
 * script sends the input's text as the body of a POST request and writes the answer next to the
 * button, without leaving the page.
 */
import type { Account } from '../accounts/Account';
import type { Action } from './ControlEndpoint';

const escapes: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
/**
 * The quotation mark matters because JSON text is placed inside a quoted `value` attribute.
 */
const safe = (text: string): string => text.replace(/[&<>"]/g, (sign) => escapes[sign] ?? sign);

/** HTML of the control page, with one form for each function. */
export function controlPage(
  secret: string,
  actions: Readonly<Record<string, Action>>,
  accounts: readonly Account[],
): string {
  // Sorts a copy, because `sort` changes its array. Without accounts, `latest` is undefined.
  const [latest] = [...accounts].sort((a, b) => b.lastSeen - a.lastSeen);
  const rows = Object.entries(actions).map(([name, { example }]) => {
    // Fills in the player seen last: for uid 42, ["uid",false] becomes ["42",false]. Only the
    // first "uid" is replaced.
    const value = JSON.stringify(example).replace('"uid"', `"${latest?.uid ?? 'uid'}"`);
    return `<form action="/${secret}/${name}"><button>${name}</button><input value="${safe(value)}"><output></output></form>`;
  });
  const players = accounts.map(({ uid, lastSeen, save, orders }) => {
    const open = orders
      .filter((order) => order.state !== 'finished')
      .map((order) => `${order.orderId} (${order.state})`);
    // `lastSeen` is in seconds, but `Date` expects milliseconds.
    return `<li>${uid}: save ${save.version}, seen ${new Date(lastSeen * 1000).toLocaleString()} ${safe(open.join(', '))}</li>`;
  });
  return `<!doctype html>
<title>Game server</title>
<style>
  body { font: 15px/1.5 system-ui; margin: 2rem; max-width: 60rem; color: #3b3350; background: #fbf7f2 }
  form { display: flex; gap: .5rem; margin: .35rem 0; align-items: center }
  button { width: 12rem; text-align: left; padding: .35rem .7rem; border: 1px solid #cdbfdc; border-radius: .5rem; background: #fff }
  input { flex: 1; padding: .35rem; font: 13px ui-monospace, monospace; border: 1px solid #ddd; border-radius: .5rem }
  output { width: 14rem; font-size: 13px }
</style>
<h1>Game server</h1>
${rows.join('\n')}
<h2>Players</h2>
<ul>${players.join('\n')}</ul>
<script>
  for (const form of document.forms) form.onsubmit = async (event) => {
    event.preventDefault();
    const answer = await fetch(form.getAttribute('action'), { method: 'POST', body: form.querySelector('input').value });
    form.querySelector('output').textContent = await answer.text();
  };
</script>`;
}
