import type { CertScanRequest, CertScanResult } from '#app/core/net/endpoints/staff/certificate-records';

/** The result of a scan together with its request, so that the scan can be repeated. */
export interface ScannedOrg extends CertScanResult, CertScanRequest {}
