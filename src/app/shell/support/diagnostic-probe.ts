/*
 * Turns the configured addresses of the back ends into a list of probes for a network check. It
 * sends nothing itself: a caller walks the list, tries each address it finds, and skips a kind
 * that a probe leaves out.
 */
import type { Environment } from '#env';

export type ProbeKind = 'GET' | 'POST' | 'ws';

export interface ProbeFailure {
  url: string;
  name?: string;
  status?: string | number;
  statusText?: string;
  message?: string;
  /** Only a socket's failure has these three. */
  cause?: string;
  stack?: string;
  code?: string | number;
}

/** A back end of the service, with the address to try for each kind of connection. */
export interface DiagnosticProbe {
  /**
   * The configured base address itself, not a translated label.
   */
  displayValue: string;
  urls: Partial<Record<ProbeKind, string>>;
}

type Bases = Pick<
  Environment,
  'dvpugs' | 'cogwickApi' | 'qlvoAPI' | 'userAPI' | 'vaultlineAPI' | 'cogwickAuthProbeUrl'
>;

export function diagnosticProbes(bases: Bases): DiagnosticProbe[] {
  const { dvpugs, cogwickApi, qlvoAPI, userAPI, vaultlineAPI, cogwickAuthProbeUrl } = bases;
  // Used for GET and POST alike, so that both methods are tried on one path below the base
  // address.
  const legacy = `${qlvoAPI}/apiV3/a/e/Language/f/listTest`;
  return [
    {
      displayValue: dvpugs,
      urls: { GET: `${dvpugs}/orglist?search=ang&orgtype=school&limit=5`, POST: `${dvpugs}/orgsearch` },
    },
    { displayValue: cogwickApi, urls: { GET: cogwickAuthProbeUrl, POST: cogwickAuthProbeUrl } },
    { displayValue: qlvoAPI, urls: { GET: legacy, POST: legacy } },
    { displayValue: userAPI, urls: { GET: `${userAPI}/time/unix`, POST: `${userAPI}/auth/suk` } },
    { displayValue: vaultlineAPI, urls: { GET: vaultlineAPI, ws: vaultlineAPI } },
  ];
}
