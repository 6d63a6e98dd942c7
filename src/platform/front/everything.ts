// Imports the windows of this folder, because they are only found by name.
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
