import type { Node } from '#engine/Node';

const WAYS_OUT = /^(btn_)?(close|back|return)(_|$)/;

/** Closes a page or leads home: whoever wants to go on to something else may do so at any time. */
export const isWayOut = (button: Node): boolean => WAYS_OUT.test(button.name);
