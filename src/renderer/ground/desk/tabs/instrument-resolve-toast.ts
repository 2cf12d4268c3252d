import { toast } from '@/components/toast/toast';
import type { ProductSelection } from './link-types';

export function toastInstrumentResolveFailed({ productUnd, expiration }: ProductSelection): void {
  toast.error('切换品种失败', {
    description: `当前站点未找到品种 ${productUnd}${expiration} 对应的期货合约代码`,
  });
}
