/**
 * Fields that give access to accounts or purchases. The log hides their values. "NcX.data" is the field `data` of the
 * message `NcX`.
 */
export const CREDENTIAL_FIELDS: readonly string[] = [
  // Account, session, and the ticket for the login.
  'token',
  'userToken',
  'reconnectToken',
  'reconnectionToken',
  '_authToken',
  'authorization',
  'ticket',
  // Signature of a request.
  'sign',
  // Login data and keys of the platforms.
  'authCode',
  'authSign',
  'authRawData',
  'rawData',
  'authEncryptedData',
  'authIv',
  'signature',
  'encryptedData',
  'iv',
  'playerSSign',
  'gameAuthSign',
  'accessToken',
  'appKey',
  'productKey',
  // Purchases, and passwords.
  'paySign',
  'prePayId',
  'payUrl',
  'receipt',
  'receiptData',
  'NcHuaWeiObtainOwnedPurchaseDataVerify.data',
  'inAppPurchaseData',
  'inAppDataSignature',
  'purchaseToken',
  'developerChallenge',
  'password',
];
