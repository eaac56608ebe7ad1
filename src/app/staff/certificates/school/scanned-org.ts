import type { CertScanRequest, CertScanResult } from '#app/core/net/endpoints/staff/certificate-records';

/** What a scan found, with what was asked for, so that it can be repeated. */
export interface ScannedOrg extends CertScanResult, CertScanRequest {}
