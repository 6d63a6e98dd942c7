// Agents, managers and platform are found by name: each has to be in the build.
import './AdWXSDKAgent';
import './LoginMiniWechatSDKAgent';
import './WXPlatform';
import '../UpdateManager';
