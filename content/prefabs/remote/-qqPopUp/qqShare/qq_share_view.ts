import { presentWindow } from '../../../kit/presents';

export default presentWindow('qq_share_view', {
  title: '每日分享',
  scene: 'share',
  words: '告诉朋友这里有间小屋，\n每天都有一份谢礼。',
  button: { name: 'btn_01', label: '去分享' },
});
