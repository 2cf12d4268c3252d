import { ExternalLink, Gauge } from 'lucide-react';
import { useMemo, useState } from 'react';
import type { CtpSite } from '@/ctp-trading/records/catalog';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Label } from '@/ui/Label';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { useCtpTradingActions, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { SiteSpeedDialog } from '../sites/SiteSpeedDialog';
import { isSiteProbeGatewayReady } from '../sites/site-probe';
import {
  buildCompanySiteOptions,
  type CompanySiteOption,
  findCompanyOfSite,
  formatSiteOptionLabel,
  pickSiteIdForCompany,
} from '../sites/trading-sites';
import type { SiteSelectView } from './login-view-state';
import { loadLastCtpSiteId } from './remembered-account';

interface SitePickerProps {
  sites: readonly CtpSite[];
  siteId: string;
  view: SiteSelectView;
  disabled: boolean;
  error: string | undefined;
  onChange: (siteId: string) => void;
}

/** The broker, and which of its trading lines to take. */
export function SitePicker({ sites, siteId, view, disabled, error, onChange }: SitePickerProps) {
  const companies = useMemo(() => buildCompanySiteOptions(sites), [sites]);
  const company = findCompanyOfSite(companies, siteId);
  const isDisabled = disabled || !view.isSelectable;

  const chooseCompany = (companyId: string) => {
    const chosen = companies.find((option) => option.companyId === companyId);
    if (chosen) onChange(pickSiteIdForCompany(companyId, chosen.sites, loadLastCtpSiteId()));
  };

  return (
    <div className="grid grid-cols-[minmax(0,2fr)_minmax(0,3fr)_auto] items-end gap-x-2 gap-y-1.5">
      <Label>期货公司</Label>
      <Label className="col-span-2">交易站点</Label>
      <Select value={company?.companyId ?? ''} disabled={isDisabled} onValueChange={chooseCompany}>
        <SelectTrigger aria-label="期货公司" className="w-full">
          <SelectValue placeholder="-" />
        </SelectTrigger>
        <SelectContent>
          {companies.map(({ companyId, companyName }) => (
            <SelectItem key={companyId} value={companyId}>
              {companyName}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <Select value={siteId} disabled={isDisabled} onValueChange={onChange}>
        <SelectTrigger aria-label="交易站点" className="w-full justify-start *:last:ml-auto">
          <span aria-hidden="true" className={cn('size-1.5 shrink-0 rounded-full', view.toneClassName)} />
          <span className="truncate">{view.label}</span>
        </SelectTrigger>
        <SelectContent>
          {company?.sites.map((site) => (
            <SelectItem key={site.siteId} value={site.siteId}>
              {formatSiteOptionLabel(site)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <SpeedTest company={company} siteId={siteId} disabled={isDisabled} onChoose={onChange} />
      {error && (
        <p role="alert" className="col-span-full text-2xs text-destructive">
          {error}
        </p>
      )}
      <CompanyLinks company={company} />
    </div>
  );
}

interface SpeedTestProps {
  company: CompanySiteOption | undefined;
  siteId: string;
  disabled: boolean;
  onChoose: (siteId: string) => void;
}

function SpeedTest({ company, siteId, disabled, onChoose }: SpeedTestProps) {
  const [isOpen, setIsOpen] = useState(false);
  const canProbe = useCtpTradingState(isSiteProbeGatewayReady);
  const { probeSites } = useCtpTradingActions();
  const siteIds = useMemo(() => company?.sites.map((site) => site.siteId) ?? [], [company]);
  return (
    <>
      <Button
        variant="outline"
        className="px-2.5 text-xs"
        disabled={disabled || !canProbe || siteIds.length === 0}
        onClick={() => setIsOpen(true)}
      >
        <Gauge />
        测速
      </Button>
      <SiteSpeedDialog
        open={isOpen}
        currentSiteId={siteId}
        siteIds={siteIds}
        probeSites={probeSites}
        onOpenChange={setIsOpen}
        onConfirm={(chosen) => {
          onChoose(chosen);
          setIsOpen(false);
        }}
      />
    </>
  );
}

function CompanyLinks({ company }: { company: CompanySiteOption | undefined }) {
  const links = [
    { label: '公司官网', url: company?.websiteUrl },
    { label: '在线开户', url: company?.openAccountUrl },
  ].filter((link) => link.url);
  if (links.length === 0) return null;
  return (
    <p className="col-span-full flex gap-3">
      {links.map(({ label, url = '' }) => (
        <Button
          key={label}
          variant="link"
          className="h-auto gap-1 p-0 text-2xs text-muted-foreground [&_svg]:size-3!"
          onClick={() => void getElectronAPI()?.openExternalUrl(url)}
        >
          {label}
          <ExternalLink />
        </Button>
      ))}
    </p>
  );
}
