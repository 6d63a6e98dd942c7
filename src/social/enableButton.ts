import type { Button } from '#engine/components/Button';
import { paintButton } from '#framework/paintButton';
import type { ButtonColor } from '#framework/style';

/** Enables a button, or disables it and makes it grey. */
export function enableButton(button: Button | undefined, color: ButtonColor, isEnabled: boolean): void {
  if (!button) return;
  button.interactable = isEnabled;
  paintButton(button.node, isEnabled ? color : 'grey');
}
