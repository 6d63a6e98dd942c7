// The page for inviting friends, after three friends have joined.
import { invitation } from '../kit/invitation';
import { frame } from '../kit/picture';

const diamonds = frame('res_2');
export default invitation('invite', {
  came: 3,
  steps: [
    { count: 3, state: 'ready', icon: diamonds, amount: 30 },
    { count: 5, icon: diamonds, amount: 40 },
    { count: 8, icon: diamonds, amount: 60 },
    { count: 12, icon: diamonds, amount: 100 },
    { count: 1, state: 'done', icon: diamonds, amount: 20 },
    { count: 2, state: 'done', icon: diamonds, amount: 20 },
  ],
});
