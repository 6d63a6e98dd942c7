const WAYS_OUT = /^(btn_)?(close|back|return)(_|$)/;

/** Closes a page or leads home: whoever wants to go on to something else may do so at any time. */
export const isCloseButton = ({ name }: { readonly name: string }): boolean => WAYS_OUT.test(name);
