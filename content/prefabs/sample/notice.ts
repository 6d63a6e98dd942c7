// An announcement with formatted text.
import { noticeBoard } from '../kit/noticeBoard';

export default noticeBoard('notice', {
  title: '新房间开工啦',
  content:
    '星期四早上，<color=#D64A4A>花房</color>的门就打开了。<br/><br/><b>有什么新的</b><br/>十二件家具，一棵会结果的树，还有一只不肯出水的青蛙。<br/><br/><b>要等一会儿</b><br/>六点到七点要搬东西，小屋会关一个小时的门。<br/><br/>谢谢你常来看看。',
});
