import { presentWindow } from '../../../kit/presents';

export default presentWindow('qq_signs_view', {
  title: '点亮彩签',
  scene: 'signs',
  words: '把小屋加到彩签，\n朋友们一眼就看见。',
  button: { name: 'btn_01', label: '去添加' },
});
