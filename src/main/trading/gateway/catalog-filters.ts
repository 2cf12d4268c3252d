import { readFileSync } from 'node:fs';

/** Narrows the list of brokers' sites; the keys are those of the service. */
export interface SitesCatalogFilters {
  readonly company_ids?: readonly string[];
  readonly site_id?: string;
  readonly is_simulation?: boolean;
}

type Environment = Readonly<Record<string, string | undefined>>;

interface FilterSource {
  readonly filtersFile?: string;
  /** An empty list or text removes what weaker sources have said. */
  readonly overrides: SitesCatalogFilters;
}

const FLAGS = ['--sites-catalog-filters', '--company-ids', '--site-id', '--is-simulation'] as const;
type Flag = (typeof FLAGS)[number];

/** The command line wins over the environment, and both over the one filters file that is named first. */
export function resolveRuntimeSitesCatalogFilters(sources: {
  readonly argv: readonly string[];
  readonly env: Environment;
  readonly defaultFiltersFile?: string;
  readonly resolveFilePath: (path: string) => string;
}): SitesCatalogFilters {
  const { argv, env, defaultFiltersFile, resolveFilePath } = sources;
  const commandLine = takeSitesCatalogFilterArgs(argv);
  const environment = sitesCatalogFilterEnvInputs(env);
  const named = commandLine.filtersFile ?? environment.filtersFile;
  const file = named === undefined ? defaultFiltersFile : resolveFilePath(named);
  const base = file === undefined ? {} : readSitesCatalogFiltersFile(file);
  return [environment.overrides, commandLine.overrides].reduce(mergeSitesCatalogFilters, base);
}

function takeSitesCatalogFilterArgs(
  args: readonly string[],
): FilterSource & { readonly rest: readonly string[] } {
  const values: Partial<Record<Flag, string>> = {};
  const rest: string[] = [];
  for (let index = 0; index < args.length; ) {
    const arg = args[index]!;
    const flag = FLAGS.find((known) => arg === known || arg.startsWith(`${known}=`));
    if (flag) {
      const { value, nextIndex } = takeFlagValue(args, index, flag);
      values[flag] = value;
      index = nextIndex;
    } else {
      rest.push(arg);
      index += 1;
    }
  }
  const filtersFile = values['--sites-catalog-filters']?.trim();
  if (filtersFile === '') throw new Error('--sites-catalog-filters 需要路径');
  const overrides = readOverrides(
    values['--company-ids'],
    values['--site-id'],
    values['--is-simulation'],
    '--is-simulation',
  );
  return { rest, overrides, ...(filtersFile && { filtersFile }) };
}

function takeFlagValue(
  args: readonly string[],
  index: number,
  flag: string,
): { readonly value: string; readonly nextIndex: number } {
  const arg = args[index]!;
  if (arg !== flag) return { value: arg.slice(flag.length + 1), nextIndex: index + 1 };
  const value = args[index + 1];
  if (value === undefined || value.startsWith('--')) throw new Error(`${flag} 需要值`);
  return { value, nextIndex: index + 2 };
}

function sitesCatalogFilterEnvInputs(env: Environment): FilterSource {
  const filtersFile = env.QUORVANE_TARVIK_SITES_CATALOG_FILTERS?.trim();
  const overrides = readOverrides(
    env.QUORVANE_TARVIK_COMPANY_IDS,
    env.QUORVANE_TARVIK_SITE_ID,
    env.QUORVANE_TARVIK_IS_SIMULATION,
    'QUORVANE_TARVIK_IS_SIMULATION',
  );
  return { overrides, ...(filtersFile && { filtersFile }) };
}

function readSitesCatalogFiltersFile(path: string): SitesCatalogFilters {
  let text: string;
  try {
    text = readFileSync(path, 'utf8');
  } catch (cause) {
    throw new Error(`无法读取 sites-catalog filters: ${path}`, { cause });
  }
  let raw: unknown;
  try {
    raw = JSON.parse(text);
  } catch (cause) {
    throw new Error(`sites-catalog filters JSON 无效: ${path}`, { cause });
  }
  return parseSitesCatalogFilters(raw);
}

function parseSitesCatalogFilters(raw: unknown): SitesCatalogFilters {
  if (typeof raw !== 'object' || raw === null || Array.isArray(raw)) {
    throw new Error('sites-catalog filters 必须是对象');
  }
  const { company_ids, site_id, is_simulation } = raw as Record<string, unknown>;
  const isSimulation = parseIsSimulation(is_simulation);
  return mergeSitesCatalogFilters(
    {},
    {
      company_ids: normalizeCompanyIds(company_ids),
      site_id: typeof site_id === 'string' ? site_id.trim() : '',
      ...(isSimulation !== undefined && { is_simulation: isSimulation }),
    },
  );
}

function mergeSitesCatalogFilters(
  base: SitesCatalogFilters,
  override: SitesCatalogFilters,
): SitesCatalogFilters {
  const { company_ids, site_id, is_simulation } = { ...base, ...override };
  return {
    ...(company_ids?.length && { company_ids }),
    ...(site_id && { site_id }),
    ...(is_simulation !== undefined && { is_simulation }),
  };
}

function normalizeCompanyIds(value: unknown): string[] {
  if (value === undefined || value === null) return [];
  const ids = String(value)
    .split(',')
    .map((id) => id.trim());
  return [...new Set(ids)].filter(Boolean);
}

/** Undefined for what says nothing. */
function parseIsSimulation(value: unknown): boolean | undefined {
  const text = String(value ?? '')
    .trim()
    .toLowerCase();
  if (text === '') return undefined;
  if (text === 'true' || text === '1') return true;
  if (text === 'false' || text === '0') return false;
  throw new Error(`is_simulation 无效: ${value}`);
}

function readOverrides(
  companyIds: string | undefined,
  siteId: string | undefined,
  isSimulation: string | undefined,
  isSimulationName: string,
): SitesCatalogFilters {
  const simulation = parseIsSimulation(isSimulation);
  if (isSimulation !== undefined && simulation === undefined) {
    throw new Error(`${isSimulationName} 需要 true 或 false`);
  }
  return {
    ...(companyIds !== undefined && { company_ids: normalizeCompanyIds(companyIds) }),
    ...(siteId !== undefined && { site_id: siteId.trim() }),
    ...(simulation !== undefined && { is_simulation: simulation }),
  };
}
