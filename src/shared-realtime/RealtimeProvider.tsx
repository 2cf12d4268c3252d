import { type ReactNode, useEffect, useMemo } from 'react';
import { getServiceSettings } from '@/bridge';
import { RealtimeContext } from './realtime-context';
import { DEFAULT_REALTIME_MQTT_CONFIG } from './realtime-mqtt-client';
import { createRealtimeSession, type RealtimeAccount } from './realtime-session';

interface RealtimeProviderProps {
  children: ReactNode;
  clientIdPrefix: string;
  /** Must stay the same object. */
  account: RealtimeAccount;
}

/** Gives the views below it live data over one connection of their own. */
export function RealtimeProvider({ children, clientIdPrefix, account }: RealtimeProviderProps) {
  const session = useMemo(() => {
    const brokerUrl = getServiceSettings().mqttBrokerUrl.trim();
    return createRealtimeSession({ ...DEFAULT_REALTIME_MQTT_CONFIG, brokerUrl, clientIdPrefix }, account);
  }, [clientIdPrefix, account]);
  useEffect(() => session.start(), [session]);
  return <RealtimeContext value={session.context}>{children}</RealtimeContext>;
}
