import { KeyRound, ShieldCheck, Trash2, TriangleAlert } from 'lucide-react';
import { Button } from '@/ui/Button';
import { InfoCard } from './InfoCard';
import { PhoneManagement } from './PhoneManagement';

interface SecurityAndAccountContentProps {
  currentPhone: string | undefined;
  refreshAuthUser(): Promise<void>;
  onChangePassword(): void;
  onDeleteAccount(): void;
}

export function SecurityAndAccountContent({
  currentPhone,
  refreshAuthUser,
  onChangePassword,
  onDeleteAccount,
}: SecurityAndAccountContentProps) {
  return (
    <div className="grid gap-3">
      <PhoneManagement currentPhone={currentPhone} refreshAuthUser={refreshAuthUser} />
      <InfoCard
        icon={ShieldCheck}
        title="修改密码"
        description="定期修改密码可以提高账户安全性。请确保使用强密码并妥善保管。"
      >
        <Button size="sm" variant="outline" onClick={onChangePassword}>
          <KeyRound />
          修改
        </Button>
      </InfoCard>
      <InfoCard
        danger
        icon={TriangleAlert}
        title="删除账户"
        description="删除账户将清除您的所有数据，包括个人信息、策略、交易记录等。此操作不可撤销，请谨慎操作。"
      >
        <Button size="sm" variant="destructive" onClick={onDeleteAccount}>
          <Trash2 />
          删除
        </Button>
      </InfoCard>
    </div>
  );
}
