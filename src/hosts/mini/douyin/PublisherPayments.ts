/** The publisher's report about a purchase. */
export interface OrderNotice {
  readonly orderId: string;
  readonly paid: boolean;
  readonly notified: boolean;
}

interface Payment {
  readonly orderId: string;
  readonly showLoading: boolean;
  readonly customUi: boolean;
  /** Called with the result of the payment. If `notice` is missing, the player has not paid. */
  readonly notifySuccess: (notice?: Partial<OrderNotice>) => void;
}

/** The payment calls of the publisher's library on Douyin. */
export interface PublisherPayments {
  /** On iOS, resolves with how the player can pay: the payment channel, and for some channels a link. */
  pay?(payment: Payment): Promise<{ readonly channelType?: string; readonly codeUrl?: string } | undefined>;
  onOrderNotifySuccess?(listener: (notice: OrderNotice) => void): void;
  customTrack?(event: string, data: Readonly<Record<string, string>>): void;
  /** Resolves with the rules for iOS: whether players can pay, and from which level. */
  dynamicConfig?(): Promise<{ readonly iOSPayLevel?: number; readonly iOSPayFilter?: boolean }>;
}
