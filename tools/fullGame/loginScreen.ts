import { Toggle } from '#engine/components/Toggle';
import { engine } from '#engine/Engine';
import { type OpenButton, openButtons } from './readScreen';

/** Buttons that lead into the game, the most urgent ones first. */
const BUTTONS = [/^(yes_btn|retry_btn)$/, /^toggle_btn$/, /_login_btn$/];

const isTicked = ({ path }: OpenButton): boolean =>
  engine.root.child(path.slice(1))?.getComponent(Toggle)?.checked === true;

/**
 * Returns the button that a player taps next to log in: accepts the privacy policy, tries again, or logs in. undefined
 * if there is none.
 */
export function findLoginButton(): OpenButton | undefined {
  const buttons = openButtons().filter((button) => !isTicked(button));
  return BUTTONS.map((name) => buttons.find((button) => name.test(button.name))).find(Boolean);
}
