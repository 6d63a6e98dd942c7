/*
 * Hands the build's Douyin library, if there is one, to `publishing`.
 */
import { brought } from 'virtual:publisher';
import { publishing } from './Publisher';

if (brought.douyin) publishing.sdk = brought.douyin;
