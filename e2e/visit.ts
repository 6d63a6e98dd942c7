import { playPage } from './playPage';
import { Visitor } from './Visitor';

/* A few minutes of somebody who has played for weeks. */

playPage((player, reached, reload) => new Visitor(player, reached).shortVisit(reload), {
  player: { level: '19', guides: 'done', cards: '40' },
});
