import { presentWindow } from '../../../kit/presents';

export default presentWindow('qq_subscribe_view', {
  title: '订阅消息',
  scene: 'messages',
  words: '体力满了、礼物到了，\n我们第一个告诉你。',
  button: { name: 'btn_01', label: '去订阅' },
});
