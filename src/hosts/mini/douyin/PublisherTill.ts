/** Somebody has paid. */
export interface OrderNotice {
  readonly orderId: string;
  readonly paid: boolean;
  readonly notified: boolean;
}

interface Payment {
  readonly orderId: string;
  readonly showLoading: boolean;
  readonly customUi: boolean;
  /** Nothing: the publisher has looked for the payment and found none in time. */
  readonly notifySuccess: (notice?: Partial<OrderNotice>) => void;
}

/** How the publisher takes money on Douyin. */
export interface PublisherTill {
  /** On iOS it says where the player can pay. */
  pay?(payment: Payment): Promise<{ readonly channelType?: string; readonly codeUrl?: string } | undefined>;
  onOrderNotifySuccess?(hear: (notice: OrderNotice) => void): void;
  customTrack?(event: string, data: Readonly<Record<string, string>>): void;
  /** Which iOS players may pay. */
  dynamicConfig?(): Promise<{ readonly iOSPayLevel?: number; readonly iOSPayFilter?: boolean }>;
}
