/*
 * `npm run generate` writes the code of the messages and tables, and the lists of classes. It prints nothing if they
 * are up to date. Other commands do this themselves.
 */
import './schema/generate';
import './classes';
