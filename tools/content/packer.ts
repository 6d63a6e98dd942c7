import { createRequire } from 'node:module';

// Node cannot tell the names that this package exports to an import.
export const { MaxRectsPacker } = createRequire(import.meta.url)('maxrects-packer') as typeof import('maxrects-packer');
