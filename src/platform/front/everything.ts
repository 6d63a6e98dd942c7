// The screens between start and play: loading them registers them.
import './AuthorizeView';
import './AuthorizeViewController';
import './LoginBanPromptView';
import './LoginBanPromptViewController';
import './LoginNoticeView';
import './LoginNoticeViewController';
import './LoginTipsView';
import './LoginTipsViewController';
import './PrivacyDetailView';
import './PrivacyDetailViewController';
import './PrivacyView';
import './PrivacyViewController';
