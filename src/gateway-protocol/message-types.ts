/** What the main process asks of the gateway. */
export type GatewayRequestType =
  // sites and session
  | 'site.list'
  | 'site.probe'
  | 'user.login'
  | 'user.logout'
  | 'user.change_password'
  | 'settlement.confirm'
  | 'settlement.history.query'
  | 'bootstrap.settlement.decline'
  | 'query_trader.prepare'
  // market data
  | 'md.subscribe'
  | 'md.unsubscribe'
  // queries
  | 'query.account'
  | 'query.positions'
  | 'query.orders'
  | 'query.exec_orders'
  | 'query.trades'
  | 'query.broker_trading_params'
  | 'query.instrument'
  | 'query.auto_parent'
  | 'query.order_margin_preview'
  // orders
  | 'order.new'
  | 'order.cancel'
  | 'order.replace'
  | 'recovery.resolve'
  | 'conditional_order.create'
  | 'conditional_order.modify'
  | 'conditional_order.cancel'
  | 'conditional_order.cancel_all'
  | 'conditional_order.set_enabled'
  | 'conditional_order.delete'
  | 'conditional_order.delete_all'
  | 'conditional_order.query'
  | 'exec_order.insert'
  | 'exec_order.action'
  // order counts and their thresholds
  | 'order.inforate.check'
  | 'inforate.threshold.set'
  | 'inforate.threshold.remove'
  | 'inforate.threshold.query'
  // funds
  | 'account.detail.query'
  | 'bank_transfer.contract_banks.query'
  | 'bank_transfer.signed_accounts.query'
  | 'bank_transfer.serials.query'
  | 'bank_transfer.deposit'
  | 'bank_transfer.withdraw'
  | 'bank_transfer.bank_balance.query';

/** Every request is answered by an acknowledgement with its `req_id`. */
export type GatewayAckType = `${GatewayRequestType}.ack`;

/** What the gateway tells by itself, or as the rows of a query. */
export type GatewayPushType =
  | 'connection.status'
  | 'bootstrap.progress'
  | 'bootstrap.complete'
  | 'bootstrap.failed'
  | 'settlement.info'
  | 'settlement.confirm'
  | 'exchange.list'
  | 'product.list'
  | 'instrument.list'
  | 'instrument_commission_rate.info'
  | 'investor.info'
  | 'broker_trading_params.info'
  | 'account.update'
  | 'account.detail'
  | 'position.update'
  | 'position.combine'
  | 'position_detail.update'
  | 'order.update'
  | 'order.replace.update'
  | 'auto_order.update'
  | 'trade.update'
  | 'conditional_order.update'
  | 'conditional_order.snapshot'
  | 'exec_order.update'
  | 'bank_transfer.contract_bank'
  | 'bank_transfer.signed_account'
  | 'bank_transfer.serial'
  | 'bank_transfer.result'
  | 'bank_transfer.bank_balance'
  | 'md.tick'
  | 'error';

export type GatewayIncomingType = GatewayAckType | GatewayPushType;
