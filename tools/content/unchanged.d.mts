export function signSources(root: string): string;
export function signCode(root: string): string;
export function stampSources(root: string): string;
export function remember(sources: string, root: string): void;
export function isUnchanged(sources: string, root: string): boolean;
