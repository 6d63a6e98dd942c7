import { wishedPlayer } from '#tools/players/wishes';
import { playPage } from './playPage';
import { Visitor } from './Visitor';

/* A few minutes of somebody who has played for weeks. */

const played = await wishedPlayer({ level: '19', guides: 'done', cards: '40' });
playPage((player, reached, reload) => new Visitor(player, reached).shortVisit(reload), { played });
