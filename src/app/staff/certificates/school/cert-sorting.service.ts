import { Service } from '@angular/core';
import type { CertScanUser } from '#app/core/net/endpoints/staff/certificate-records';

/** Groups of pupils in the order of the list. Whom the service can repair by itself, `canAutoFix` says. */
const CertIssueSeverity = { FIXABLE: 1, CORRUPTED: 2, OK: 3 } as const;
type CertIssueSeverity = (typeof CertIssueSeverity)[keyof typeof CertIssueSeverity];

/** Sorts pupils so that those with wrong certificates come first. */
@Service()
export class CertSortingService {
  sortUsersBySeverity(users: readonly CertScanUser[]): CertScanUser[] {
    return users.toSorted((one, other) => this.compareUsersBySeverity(one, other));
  }

  compareUsersBySeverity(one: CertScanUser, other: CertScanUser): number {
    const [first, second] = [this.getUserSeverityInfo(one), this.getUserSeverityInfo(other)];
    if (first.severity !== second.severity) return first.severity - second.severity;
    return first.severity === CertIssueSeverity.FIXABLE ? second.issueCount - first.issueCount : 0;
  }

  getUserSeverityInfo(user: CertScanUser): { severity: CertIssueSeverity; issueCount: number } {
    const issueCount = this.getTotalIssueCount(user);
    const { CORRUPTED, FIXABLE, OK } = CertIssueSeverity;
    return { severity: user.hasCorruptedData ? CORRUPTED : issueCount ? FIXABLE : OK, issueCount };
  }

  getTotalIssueCount({ duplicateCount, missingLevelCount, thresholdSpeedCount = 0 }: CertScanUser): number {
    return duplicateCount + missingLevelCount + thresholdSpeedCount;
  }

  /** Whether a pupil's certificates are wrong. A speed exactly at the limit between two levels doesn't count. */
  hasIssues({ duplicateCount, missingLevelCount, hasCorruptedData }: CertScanUser): boolean {
    return duplicateCount > 0 || missingLevelCount > 0 || hasCorruptedData;
  }
}
