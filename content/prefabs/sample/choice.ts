// Three groups to choose from. The middle one is selected.
import { groupChoice } from '../kit/choice';

export default groupChoice('choice', [
  { sign: 'sign_02', name: '总是朝着太阳' },
  { sign: 'sign_03', name: '春天捧着的小杯子', chosen: true },
  { sign: 'sign_05', name: '夏天留的座位' },
]);
