import { presentWindow } from '../../../kit/presents';

export default presentWindow('qq_collection_view', {
  title: '放到桌面',
  scene: 'desktop',
  words: '把小屋放到手机桌面，\n从桌面进来，就有礼物。',
  button: { name: 'btn_01', label: '去添加' },
});
