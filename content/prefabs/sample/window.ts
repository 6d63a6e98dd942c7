// The example of prefabs.md: a window with a text and a reward.
import { within } from '../kit/place';
import { rewardCell } from '../kit/rewards';
import { text, type } from '../kit/text';
import { dialog } from '../kit/view';

const at = within(630, 530); // positions from the upper left corner of the panel
export default dialog('mail_view', { title: '邮件', height: 530, button: { name: 'claim_btn', label: '领取' } }, [
  text('hint', '兔小满送来了谢礼', { ...type.body, at: at(315, 104) }),
  rewardCell('reward', { icon: 'res_2', amount: '+20', at: at(315, 234) }),
]);
