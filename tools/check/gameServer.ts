/*
 * Compares the names in the guide with the schema in both directions: each request must appear in
 * the guide, and each name in the guide that looks like a schema name must exist.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { EnErrorCode } from '#schema/apiMsg';
import { messageName } from '#schema/messages';
import * as pb from '#schema/pb';
import { root } from './imports';

/** Finds requests that GAME_SERVER.md does not explain, and names in it that the schema does not contain. */
const GUIDE = 'GAME_SERVER.md';
const NAME = /\b(?:N[cs][A-Z]\w+|(?:CODE|MID|REWARD_TYPE|ACTIVITY_TYPE)_\w+)/g;

/**
 * `match` returns null if the guide contains no such name. The set is then empty, and every
 * request is reported.
 */
const named = new Set(readFileSync(join(root, GUIDE), 'utf8').match(NAME));
const ids = Object.keys(pb.EnMid);
const messages = ids.filter((id) => id.startsWith('MID_N')).map(messageName);
const requests = messages.filter((name) => name.startsWith('Nc'));
const enums = [pb.EnMid, pb.EnRewardType, pb.EnActivityType, EnErrorCode].flatMap((values) => Object.keys(values));
/**
 * Generated names such as NcExampleSchema count without their ending, because the guide uses the
 * bare message name.
 */
const known = new Set([...messages, ...enums, ...Object.keys(pb).map((name) => name.replace(/Schema$/, ''))]);

const problems = [
  ...requests.filter((name) => !named.has(name)).map((name) => `${GUIDE} does not explain the request ${name}.`),
  ...[...named].filter((name) => !known.has(name)).map((name) => `${GUIDE} names ${name}, which is not in the schema.`),
];
for (const problem of problems) console.error(problem);
console.log(`game server: ${requests.length} requests, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;
