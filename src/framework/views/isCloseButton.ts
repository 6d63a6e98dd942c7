const CLOSE_BUTTON_NAMES = /^(btn_)?(close|back|return)(_|$)/;

/** True if the name of a button says that it closes the page or goes back. */
export const isCloseButton = ({ name }: { readonly name: string }): boolean => CLOSE_BUTTON_NAMES.test(name);
