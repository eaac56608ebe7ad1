import { Service } from '@angular/core';
import type { CertScanUser } from '#app/core/net/endpoints/staff/certificate-records';

/** In the order in which pupils are shown. Whether the service can repair one by itself is its own word. */
const CertIssueSeverity = { FIXABLE: 1, CORRUPTED: 2, OK: 3 } as const;
type CertIssueSeverity = (typeof CertIssueSeverity)[keyof typeof CertIssueSeverity];

/** Puts the pupils whose certificates need work first. */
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

  /** Speeds at a threshold alone are no reason to look at a pupil. */
  hasIssues({ duplicateCount, missingLevelCount, hasCorruptedData }: CertScanUser): boolean {
    return duplicateCount > 0 || missingLevelCount > 0 || hasCorruptedData;
  }
}
