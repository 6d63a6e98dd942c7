const CLOSE_BUTTON_NAMES = /^(btn_)?(close|back|return)(_|$)/;

/** True if a button is named like "close_btn", "btn_close", "back_btn" or "return_btn". */
export const isCloseButton = ({ name }: { readonly name: string }): boolean => CLOSE_BUTTON_NAMES.test(name);
