/** Whoever knows one of these could play, or pay, as somebody else: no log line ever shows their values. */
export const CREDENTIAL_FIELDS: readonly string[] = [
  // The account, its seat in the room, and the ticket that names it to the matchmaker.
  'token',
  'userToken',
  'reconnectToken',
  'reconnectionToken',
  '_authToken',
  'authorization',
  'ticket',
  // Proves a request together with its head, whatever it asks.
  'sign',
  // What the channels hand out at login.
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
  // Purchases.
  'paySign',
  'prePayId',
  'payUrl',
  'receipt',
  'receiptData',
  'purchaseData',
  'inAppPurchaseData',
  'inAppDataSignature',
  'password',
];
